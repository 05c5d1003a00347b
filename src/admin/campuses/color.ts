import { TinyColor } from "@ctrl/tinycolor";

/** Hue in degrees; saturation, value and opacity from 0 to 1. */
export type HsvaColor = { h: number; s: number; v: number; a: number };

export const BLACK: HsvaColor = { h: 0, s: 0, v: 0, a: 1 };

/** Names, hexadecimal digits with or without "#", and the rgb, hsl and hsv notations. */
export function readColor(text: string): HsvaColor | undefined {
  const color = new TinyColor(text);
  return color.isValid ? color.toHsv() : undefined;
}

/** "#" and six digits, without the opacity. */
export const toHexString = ({ h, s, v }: HsvaColor) => new TinyColor({ h, s, v }).toHexString();

/** The same with two more digits for an opacity that isn't full. */
export const toFullHexString = (color: HsvaColor) =>
  color.a === 1 ? toHexString(color) : new TinyColor(color).toHex8String();
