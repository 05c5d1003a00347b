import "katex/contrib/mhchem";
import renderMathInElement from "katex/contrib/auto-render";
import "katex/dist/katex.css";
import { parseMarkup } from "../values/markup";

/** Environments that stand in a text by themselves, without marks around them. */
const ENVIRONMENTS =
  "equation align alignat gather array matrix pmatrix bmatrix vmatrix cases CD".split(" ");

const delimiters = [
  { left: "$$", right: "$$", display: true },
  { left: "\\[", right: "\\]", display: true },
  { left: "\\(", right: "\\)", display: false },
  ...ENVIRONMENTS.flatMap((name) =>
    [name, `${name}*`].map((environment) => ({
      left: `\\begin{${environment}}`,
      right: `\\end{${environment}}`,
      display: true,
    })),
  ),
];

/** Sets the TeX formulas in markup that has been cleaned; one that makes no sense stays as typed. */
export function setFormulas(markup: string): string {
  const { body } = parseMarkup(markup);
  renderMathInElement(body, { delimiters, strict: false, throwOnError: false });
  return body.innerHTML;
}
