/** Whether typed text has the form that a field asks for. */

export function validateEmailFormat(text: string): boolean {
  return /^\w+([.-]\w+)*@\w+([.-]\w+)*\.\w{2,30}$/.test(text);
}

/** An optional "+" and up to 15 digits, without blanks. */
export function isValidInternationalPhone(text: string): boolean {
  return /^\+?\d{1,15}$/.test(text);
}

/**
 * People write phone numbers in many ways, so the check is a loose one: three digits, with at
 * most a blank, a dot or a hyphen between neighbours. Every national form passes it.
 */
export function validatePhoneNumber(text: string): boolean {
  return /\d[-.\s]?\d[-.\s]?\d/.test(text);
}

export function isValidUrl(text: string): boolean {
  return /^(https?:\/\/)?[\w.-]+\.\w{2,}(\/\S*)?$/.test(text);
}
