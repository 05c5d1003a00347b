/** What the school sends by e-mail and SMS can be read on the console. */
const send = (to: string, text: string) => console.log(`To ${to}: ${text}`);

const EMAIL_CODE = "1234";
const PHONE_CODE = "123456";

/** Links hold the code, too. */
export const isEmailCode = (code: string) => code === EMAIL_CODE;
export const isPhoneCode = (code: string) => code === PHONE_CODE;

export const sendCode = (email: string) => send(email, `your code is ${EMAIL_CODE}.`);
export const sendPhoneCode = (number: string) => send(number, `your code is ${PHONE_CODE}.`);

/** `address` is the page with what it has to know beside the code. */
export const sendLink = (email: string, address: string) =>
  send(email, `go on at ${address}&change_code=${EMAIL_CODE}`);
