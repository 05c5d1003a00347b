/** A value of a plain module: markup, `$derived` and effects that read it follow its changes. */
export class Signal<Value> {
  value: Value;

  constructor(initial: Value) {
    this.value = $state.raw(initial);
  }
}
