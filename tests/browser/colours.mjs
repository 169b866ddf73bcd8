// How many clearly different colours a picture has, given four bytes a pixel. A loading bar on an empty
// page has some 15, the title 40, the village more than 100. It stands alone: pages run it, too.
export function colours(pixels) {
	const seen = new Set();
	for (let i = 0; i + 3 < pixels.length; i += 4) seen.add((pixels[i] >> 5) << 6 | (pixels[i + 1] >> 5) << 3 | pixels[i + 2] >> 5);
	return seen.size;
}
