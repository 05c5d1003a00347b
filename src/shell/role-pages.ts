import type { PageLoader } from "../core/router";
import { Enum_Routs } from "../core/routes";
import type { MenuId } from "./menu";

/** A page of a role. */
export type RolePage = {
  /** Below the role's tree. */
  address: string;
  load: PageLoader;
  /** The menu entry that the page belongs to; its title is the document's. */
  menuId?: MenuId | "";
  /** Fills the window, without header and menu. */
  isAlone?: boolean;
  /** Has the header, but no menu. */
  isMenuHidden?: boolean;
  /** Leaves menu and title as the page before had them. */
  keepsSelection?: boolean;
};

/** A key of the route table, or the address of a page that has none. */
type Place = keyof typeof Enum_Routs | `/${string}`;

const addressOf = (place: Place) =>
  place in Enum_Routs ? Enum_Routs[place as keyof typeof Enum_Routs].link : place;

/** A page beside header and menu; "" belongs to no entry of the menu. */
export function framed(place: Place, menuId: MenuId | "", load: PageLoader): RolePage {
  return { address: addressOf(place), menuId, load };
}

export function alone(place: Place, load: PageLoader): RolePage {
  return { address: addressOf(place), isAlone: true, load };
}

/** The whole address of a page; the route table gives some of them whole already. */
export function below(tree: string, address: string): string {
  const root = tree.replace("/*", "");
  return address.startsWith(`${root}/`) ? address : root + address;
}
