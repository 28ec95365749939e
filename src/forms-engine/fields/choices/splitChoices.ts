import type { FieldChoice } from '../../FieldMetadata'

/** The choices to tick, and the one that stands for a text of one's own. */
export const splitChoices = (choices: readonly FieldChoice[] = []) => ({
  choices: choices.filter((choice) => !choice.is_other),
  otherChoice: choices.find((choice) => choice.is_other),
})
