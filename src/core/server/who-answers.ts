import { EnumRoles } from "../enums";
import type { Host } from "../host/host";

/** All that decides who answers. Nothing of it is left over from whoever worked here before. */
export type Situation = {
  machine: Pick<Host, "device" | "classroom" | "isShared">;
  /** Nothing before a sign-in. */
  role: string | undefined;
  /** The school's server answers. */
  hasServer: boolean;
  /** A phone has finished lessons of its learner, or a classroom's server the people of its school. */
  hasData: boolean;
};

export type Answering = {
  /** The device answers in the server's place: what only the server can do is gone. */
  isAnsweredHere: boolean;
  /** People work with what is kept here: it opens first, and they see to it that it stays new. */
  usesDeviceData: boolean;
  /** Learners for whom there is neither a server nor anything here. */
  isStranded: boolean;
};

/** The one place that knows who answers, and for whom. */
export function whoAnswers({ machine, role, hasServer, hasData }: Situation): Answering {
  const { device, classroom, isShared } = machine;
  const isLearner = role?.toLowerCase() === EnumRoles.LEARNER;
  const isAnsweredHere = Boolean(device) && (classroom ? hasData : !hasServer);
  // Learners have their results at the school, as long as it answers. Staff keeps the data of a
  // school's computer, and campus administrators also that of a phone.
  const isKeeper = role === EnumRoles.CAMPUS_ADMIN || (isShared && !isLearner);
  return {
    isAnsweredHere,
    usesDeviceData: isAnsweredHere || Boolean(device && isKeeper),
    isStranded: isAnsweredHere && isLearner && !isShared && !hasData,
  };
}
