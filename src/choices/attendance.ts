/** Who takes the attendance of an institution, and what can be said of a learner. */

export const EnumAttendanceMode = { NoAttendance: 0, Class: 1, Section: 2 } as const;

/** Administrators work in English. */
export const ATTENDANCE_MODE_ENUM = [
  { value: EnumAttendanceMode.NoAttendance, label: "No Attendance" },
  { value: EnumAttendanceMode.Class, label: "Only class teacher marks attendance" },
  { value: EnumAttendanceMode.Section, label: "Every teacher marks their own attendance" },
];

/** The marks of the register, by the names under which all languages know them. */
export const EnumAttendanceStatus = {
  Present: "Present",
  Absent: "Absent",
  Leave: "Leave",
} as const;
