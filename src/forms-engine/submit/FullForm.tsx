import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { SkeletonLines } from '#/components/classic/SkeletonLines'
import { t } from '#/foundation/texts/translator'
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
  if (isLoading) return <SkeletonLines />
  if (!metadata) return <EmptyStateNotice icon="form" primaryText={t(formNotFoundMessageKey)} />
  if (requireResult && !form.result)
    return <EmptyStateNotice icon="form" primaryText={t(resultNotFoundMessageKey)} />
  return <SubmitForm {...form} metadata={metadata} />
}
