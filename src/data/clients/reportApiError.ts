import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { errorText } from '#/util/errorText'
import { t } from '#/foundation/texts/translator'

interface ApiErrorReport {
  error: unknown
  /** A text, a server's answer or an exception. */
  message?: unknown
  /** The user reads the server's own words. */
  showRawError?: boolean
}

function rawErrorText({ error, message }: ApiErrorReport): string {
  if (typeof message === 'string' && message) return message
  // The query API's clients hand on the list of errors by itself.
  const [answer] = [message || error].flat() as (
    { errors?: { message?: string }[]; message?: string } | undefined
  )[]
  return String(answer?.errors?.[0]?.message ?? answer?.message ?? '')
}

/** `title` is a key of the texts, or the raw text itself. */
export function describeApiError(report: ApiErrorReport): { title: string; detail: string } {
  const raw = rawErrorText(report)
  if (report.showRawError && raw) return { title: raw, detail: raw }
  if (raw === 'Failed to fetch' || raw === 'TypeError: Failed to fetch')
    return { title: 'error.noInternet', detail: t('error.noInternet') }
  if (raw === 'Expired token') return { title: 'error.unauthorized', detail: t('error.unauthorized') }
  return { title: 'LooksLikeSomething', detail: t('error.unknown', raw) }
}

const logReport = (context: object) => AppStore.logError(new Error('Report Api Error'), { ...context })

export async function reportApiError({
  showDialog = true,
  logPayload,
  ...report
}: ApiErrorReport & { showDialog?: boolean; logPayload?: object }): Promise<boolean> {
  console.error(report.error)
  if (!showDialog) return true
  logReport(logPayload ?? { error: report.error, message: report.message })
  return DialogStore.open({ title: describeApiError(report).title })
}

/** Any other failure, in its own words; done when the user has closed the dialog. */
export async function reportUnhandledError({
  error,
  message,
  showDialog = true,
}: {
  error: unknown
  message?: string
  showDialog?: boolean
}): Promise<void> {
  logReport({ error, message })
  if (showDialog) await DialogStore.open({ title: 'Error', rawBody: message ?? errorText(error) })
}
