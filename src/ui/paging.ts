/** What a server says of a paged list. */
export type Paging = { page?: number; total_pages?: number };

/** What a person pressed in the strip of page numbers: "..." stands for pages left out. */
export type PageChoice = "pre" | "next" | "..." | number;

const pages = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, index) => from + index);

/** At most seven labels around the current page. */
export function pageLabels({ page = 1, total_pages: total = 0 }: Paging): ("..." | number)[] {
  if (total <= 5) return pages(1, total);
  if (page < 5) return [...pages(1, 5), "...", total];
  if (page < total - 3) return [1, "...", page - 1, page, page + 1, "...", total];
  return [1, "...", ...pages(total - 4, total)];
}

/** The page that a choice leads to; the current one where there is no further. */
export function chosenPage(choice: PageChoice, { page = 1, total_pages = 0 }: Paging): number {
  if (choice === "next") return page < total_pages ? page + 1 : page;
  if (choice === "pre") return page > 1 ? page - 1 : page;
  return choice === "..." ? page : choice;
}
