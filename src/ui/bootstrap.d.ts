/** The one behaviour of the style kit that is used; the kit brings no types. */
declare module "bootstrap/js/dist/dropdown" {
  export default class Dropdown {
    static getInstance(toggle: Element): Dropdown | null;
    static getOrCreateInstance(toggle: Element): Dropdown;
    show(): void;
    hide(): void;
    update(): void;
    dispose(): void;
  }
}
