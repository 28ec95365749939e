/** Dotted keys to texts; a text may hold {{term}} markers and {0} placeholders. */
export type StringTable = Record<string, string>

/** A work term in one case and number ("Timesheets") to the word shown for it. */
export type TermTable = Record<string, string>
