import ".";
import { withTexts } from "../core/language";

/** For tests of what speaks: every English text is here before the first of them. */
await withTexts(Promise.resolve());
