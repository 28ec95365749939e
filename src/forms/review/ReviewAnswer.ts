import type { ResultDataEntry } from '#/forms-engine'

export interface ReviewQuestion {
  /** The field's id. */
  id: string
  title: string
  /** Its place among the questions that apply, answered or not. */
  number: string
  weblink?: { url: string; label: string }
}

/** A choice that was made, in the colour that the template gives it. */
interface ChosenOption {
  title: string
  color?: string | null
}

export interface Picture {
  name: string
  /** Empty when the device no longer has it. */
  url: string
}

/** The answers of one repeat, or of the whole group. */
export interface ReviewGroup {
  answers: ReviewAnswer[]
}

type Value =
  | { type: 'text' | 'heading' | 'signature'; value: string }
  | { type: 'image'; value: readonly Picture[] }
  | { type: 'file'; value: readonly string[] }
  | { type: 'radio'; value: readonly ChosenOption[] }
  | { type: 'shift'; value: readonly ResultDataEntry[] }
  | { type: 'group'; value: readonly ReviewGroup[] }

/** One answer, ready to be read. An unanswered one has an empty value. */
export type ReviewAnswer = { question: ReviewQuestion } & Value
export type ReviewValue = Value

export const isAnswered = ({ value }: ReviewValue): boolean => value.length > 0
