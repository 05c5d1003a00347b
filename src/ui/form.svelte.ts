import { INPUT_CHANGE, type UiEvent } from "../core/events";
import { getLang } from "../core/language";
import type { Option } from "../core/records";
import { isConnected } from "../core/server/offline";
import { showToast, withdrawFault } from "../core/toast";
import { type FormErrors, showFirstFault } from "./form-rules";

/** What somebody fills in, what is wrong with it, and its way to the server. */
export class Form<Values extends object> {
  values = $state() as Values;
  /** A field is no longer wrong as soon as it changes. */
  errors = $state<FormErrors<Values>>({});
  isChanged = $state(false);
  isSending = $state(false);

  #check: (values: Values) => FormErrors<Values> | false;
  #send: (values: Values) => Promise<unknown>;

  constructor(
    initial: Values,
    check: (values: NoInfer<Values>) => FormErrors<NoInfer<Values>> | false,
    /** Called when nothing is wrong; until it has ended, nothing is sent again. */
    send: (values: NoInfer<Values>) => Promise<unknown>,
  ) {
    this.values = initial;
    this.#check = check;
    this.#send = send;
  }

  /** What an `Input` of this name needs beside its texts. */
  input<Name extends keyof Values & string>(name: Name) {
    return { name, value: this.values[name], ...this.errors[name], onevent: this.#type };
  }

  /** The same for a `SingleSelect` or a `MultiSelect`. */
  select<Name extends keyof Values & string>(name: Name) {
    return { ...this.input(name), action: name, onevent: this.#choose };
  }

  #type = ({ name, detail }: UiEvent) => {
    if (name === INPUT_CHANGE) this.#change(detail.name, detail.v);
  };

  /** A select of one tells the whole option. */
  #choose = ({ name, detail }: { name: string; detail: Option | string }) =>
    this.#change(name, typeof detail === "object" ? detail.value : detail);

  #change(name: string | number, value: unknown) {
    const field = name as keyof Values;
    this.values[field] = value as Values[keyof Values];
    this.isChanged = true;
    delete this.errors[field];
  }

  submit = async (event?: SubmitEvent) => {
    event?.preventDefault();
    if (this.isSending) return;
    const faults = this.#check(this.values);
    this.errors = faults || {};
    if (faults) return showFirstFault();
    await this.run(() => this.#send(this.values));
  };

  /** Sends something else for which the form has to wait. */
  run = async (work: () => Promise<unknown>) => {
    if (this.isSending) return;
    this.isSending = true;
    // Else what went wrong the last time would still lie over the page to which this leads.
    withdrawFault();
    try {
      await work();
    } catch (error) {
      // Of what the server refused, or did not answer, `send` has told.
      console.error("What was sent could not be completed.", error);
      showToast(getLang(isConnected() ? "system_error" : "unable_to_connect"));
    } finally {
      this.isSending = false;
    }
  };
}
