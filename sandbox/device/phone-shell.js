/** The demo phone's shell; `PhoneShell` in the program's sources says what belongs to it. */
import("/demo/device/connection.js").then(({ followConnection, freeStorage, hear, read }) => {
  followConnection();
  // Both stay empty functions until the program registers, so a clicker report or a message that
  // comes earlier is dropped instead of throwing.
  let report = () => {};
  let receive = () => {};
  const pushed = {};

  globalThis.phoneShell = {
    version: "1.0",
    freeDiskSpace: async () => freeStorage(),
    listenToClickers(hearReport) {
      report = hearReport;
    },
    google: {
      async signIn() {
        const email = read("account") ?? "phone@school.test";
        return { email, id_token: `google.${email}`, display_name: "Roya Hotak" };
      },
      signOut: async () => {},
    },
    messages: { next: () => new Promise((resolve) => (receive = resolve)) },
    push: {
      init: () => ({
        on(event, listener) {
          pushed[event] = listener;
          // Registration is answered inside `on` itself, so the listener runs before `on` returns.
          // Listeners stay in `pushed`, where `hear` looks up the one for notifications.
          if (event === "registration") listener({ registrationId: "demo-phone" });
        },
      }),
    },
  };

  hear({
    back: () => document.dispatchEvent(new Event("backbutton", { cancelable: true })),
    station: ({ connected }) => report(`connected: ${connected}`),
    press: ({ clicker, button }) => report(`key|${clicker}|${button}`),
    message: ({ text }) => receive(text),
    notification: ({ text }) => pushed.notification?.({ message: text }),
  });
  // Comes last, because listeners of `deviceready` run during this dispatch and may use
  // `phoneShell` at once.
  document.dispatchEvent(new Event("deviceready"));
});
