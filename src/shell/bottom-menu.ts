import type { MenuItem } from "./menu";

/** As many places as the bottom bar has before "More" takes over. */
export const BOTTOM_MENU_SLOTS = 4;

/** The places of the bottom bar and of its "more" panel, given by position in the role's menu. */
export type BottomMenu = {
  bar: MenuItem[];
  more: MenuItem[];
  hasMore: boolean;
  /** The authoring site stands in the bar; else it is found in the panel. */
  isAuthoringInBar: boolean;
};

export function arrangeBottomMenu(items: MenuItem[], canAuthor: boolean): BottomMenu {
  const isShown = ({ isVisible, id }: MenuItem) => isVisible && id !== "settings";
  const count = items.filter(isShown).length;
  const fitsAll = count === (canAuthor ? BOTTOM_MENU_SLOTS - 1 : BOTTOM_MENU_SLOTS);
  const placesInBar = canAuthor ? count - 1 : BOTTOM_MENU_SLOTS;
  const firstInPanel = canAuthor ? BOTTOM_MENU_SLOTS - 1 : BOTTOM_MENU_SLOTS;
  const candidates = items.slice(0, BOTTOM_MENU_SLOTS + 1).filter(isShown);
  const position = (entry: MenuItem) => items.indexOf(entry);
  return {
    bar: candidates.filter((entry) => fitsAll || position(entry) < placesInBar),
    more: candidates.filter((entry) => position(entry) >= firstInPanel),
    hasMore: count > BOTTOM_MENU_SLOTS,
    isAuthoringInBar: canAuthor && count <= BOTTOM_MENU_SLOTS,
  };
}
