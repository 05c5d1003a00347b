import { get } from "svelte/store";
import { EnumRoles } from "../../core/enums";
import { host } from "../../core/host/host";
import { getLang } from "../../core/language";
import type { ApiReply, Id, UserSession } from "../../core/records";
import { navigate } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { send } from "../../core/server/send.svelte";
import { storeCredentialsInStore } from "../../core/session/credentials";
import { setUserStore } from "../../core/stores";
import { configStore } from "../../core/tenant";
import { showToast } from "../../core/toast";
import { digestOf } from "../../core/values/digest";
import type { Credentials } from "../CredentialForm.svelte";
import { tellEmbeddingPage } from "./embedding-page";
import { saveGenericGrade } from "../profile-steps";

declare module "../../core/server/api" {
  interface Operations {
    sso_login: {
      sends: { username: string; password: string; institution_id: Id };
      gives: UserSession;
    };
  }
}

const manner = { refusal: () => getLang("invalid_username_password") };

/** Only learners may come in here. */
function learnerOf(reply: ApiReply<UserSession> | undefined): UserSession | undefined {
  if (!reply || reply.data.active_role === EnumRoles.LEARNER) return reply?.data;
  showToast(getLang("limited_functionality"));
}

/** Tells the site around the page who has signed in; this program gets no session. */
export async function signInOutside({ email, password }: Credentials): Promise<void> {
  const request = { username: email, password: digestOf(password) };
  const learner = learnerOf(await send("loginMain", request, manner));
  if (learner) tellEmbeddingPage({ success: true, data: { ...learner, email, password } });
}

/** Opens the entrance exams to a learner of the client organisation. */
export async function signInToExams({ email, password }: Credentials): Promise<void> {
  // At a browser somebody else may sit next.
  await storeCredentialsInStore(email, host.device ? password : "").catch(console.warn);
  const { id: institution_id = 0, is_b2c_enabled } = get(configStore).config[0] ?? {};
  const request = { username: email, password: digestOf(password), institution_id };
  const learner = learnerOf(await send("sso_login", request, manner));
  if (!learner) return;
  setUserStore({ ...learner, isB2CUser: Boolean(is_b2c_enabled) });
  if (Number(learner.profile_completion_step) === 2) {
    await saveGenericGrade();
  } else {
    navigate(Enum_Routs.LEARNER_DASHBOARD.link);
  }
}
