/*
 * Decides what stands in the place of a form: a skeleton, a notice or the form itself.
 */
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { SkeletonLines } from '#/components/classic/SkeletonLines'
import { whyMissing } from '#/data/reading/whyMissing'
import type { FullFormProps } from '../FormProps'
import { SubmitForm } from './SubmitForm'

/** A template on a screen: while it loads, to be filled in, or missing. */
export function FullForm({
  metadata,
  isLoading = false,
  formNotFoundMessageKey = 'forms.notFound',
  resultNotFoundMessageKey = formNotFoundMessageKey,
  requireResult = false,
  ...form
}: FullFormProps) {
  // Comes first, because metadata that is still loading would otherwise be reported as missing.
  if (isLoading) return <SkeletonLines />
  if (!metadata) return <EmptyStateNotice icon="form" primaryText={whyMissing(formNotFoundMessageKey)} />
  // Without requireResult a missing result is no obstacle: the form then opens with no earlier
  // answers.
  if (requireResult && !form.result)
    return <EmptyStateNotice icon="form" primaryText={whyMissing(resultNotFoundMessageKey)} />
  return <SubmitForm {...form} metadata={metadata} />
}
