import { createPopper, type Instance } from "@popperjs/core";
import flatpickr from "flatpickr";
import type { Hook, Options } from "flatpickr/dist/types/options";
import type { CustomLocale } from "flatpickr/dist/types/locale";
import "flatpickr/dist/flatpickr.css";
import type { Attachment } from "svelte/attachments";
import { getLangOfComputedKey } from "../core/language";
import "./date-picker.css";

export type DateOptions = Options;

const texts = (keys: string) => keys.split(" ").map((key) => getLangOfComputedKey(key) ?? key);

/** Six of seven days end in the name of the seventh, for which a column has no room. */
const shortDay = (name: string) => name.replace(/(?<=.)شنبه$/, "");

function locale(): CustomLocale {
  const [yearAriaLabel, monthAriaLabel, hourAriaLabel, minuteAriaLabel] =
    texts("year month hour minute");
  return {
    yearAriaLabel,
    monthAriaLabel,
    hourAriaLabel,
    minuteAriaLabel,
    toggleTitle: texts("AM PM").join(" / "),
    weekdays: {
      shorthand: texts("sun mon tue wed thu fri sat").map(shortDay),
      longhand: texts("sunday monday tuesday wednesday thursday friday saturday"),
    },
    months: {
      shorthand: texts("jan feb mar apr may jun jul aug sep oct nov dec"),
      longhand: texts(
        "January February March April May June July August September October November December",
      ),
    },
  } as CustomLocale;
}

/**
 * The keys that work the calendar decide no dialog around it. In the field Enter is done with the
 * calendar, and an arrow opens it again.
 */
const shareKeys: Hook = (_dates, _text, picker, event: KeyboardEvent) => {
  const { key, target } = event;
  // A field that can be typed into keeps this key from the calendar.
  const isLeaving = target === picker.input && key === "Escape" && picker.isOpen;
  if (isLeaving) event.stopPropagation();
  if (isLeaving || (target === picker.input && key === "Enter")) picker.close();
  else if (target === picker.input && key === "ArrowDown" && !picker.isOpen) picker.open();
  else if (key === "Enter" || event.defaultPrevented) event.stopPropagation();
};

/** The field's text counts: the page may have changed it since the last choice. */
const readField: Hook = (_dates, _text, { config, input, parseDate, setDate }) => {
  if (!config.wrap) return;
  // A date that can no longer be chosen stays until another one is.
  config.allowInvalidPreload = parseDate(input.value, config.dateFormat) !== undefined;
  setDate(input.value, false);
  config.allowInvalidPreload = false;
};

/**
 * Turns an element around a `FlatPickrInput` into a date picker; one without a field shows its
 * calendar with the option `inline`. The options are read once: make it in the component's
 * script, since in the markup every change of an option would begin it anew.
 */
export function datePicker(options: DateOptions = {}): Attachment<HTMLElement> {
  return (element) => {
    let placement: Instance | undefined;
    const place: Hook = (_dates, _text, { input, calendarContainer }) => {
      placement = createPopper(input, calendarContainer, {
        placement: document.body.dir === "rtl" ? "bottom-end" : "bottom-start",
        strategy: "fixed",
        modifiers: [{ name: "preventOverflow", options: { altAxis: true } }],
      });
    };
    const release = () => placement?.destroy();

    const picker = flatpickr(element, {
      clickOpens: false,
      wrap: element.querySelector("[data-input]") !== null,
      disableMobile: true,
      animate: false,
      locale: locale(),
      // By itself it marks the day on which the program was opened as today.
      now: new Date(),
      // Its own way leaves the calendar behind when a dialog scrolls.
      position: () => {},
      ...options,
      onKeyDown: shareKeys,
      onOpen: [readField, place, options.onOpen ?? []].flat(),
      onClose: [release, options.onClose ?? []].flat(),
    });
    // Focus alone opens nothing: a form leads to a field that is wrong, to say what is.
    const { input } = picker;
    const openByTab = ({ key }: KeyboardEvent) => key === "Tab" && picker.open();
    input.addEventListener("click", () => picker.open());
    input.addEventListener("keyup", openByTab);
    // By itself it closes only when the field is left.
    picker.calendarContainer.addEventListener("focusout", ({ relatedTarget }) => {
      const isLeft = relatedTarget && !picker.calendarContainer.contains(relatedTarget as Node);
      if (isLeft && relatedTarget !== input) picker.close();
    });
    // Beside its field the keyboard finds it, and a dialog around them holds its focus.
    if (!picker.config.inline) element.after(picker.calendarContainer);
    return () => {
      release();
      picker.destroy();
    };
  };
}
