// Cuts the game's font down to the letters that the browser's page writes: node tools/page_letters.mjs OUT.woff2 PAGE_FILE …
import { readFileSync, writeFileSync } from "node:fs";
import subset from "subset-font";

const [out, ...page] = process.argv.slice(2);
const font = readFileSync(new URL("../node_modules/galmuri/dist/Galmuri11.ttf", import.meta.url));
writeFileSync(out, await subset(font, page.map(file => readFileSync(file, "utf8")).join(""), { targetFormat: "woff2" }));
