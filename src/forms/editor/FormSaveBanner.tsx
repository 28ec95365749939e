/*
 * Turns the state of saving into a banner: a failure has its own look with title and reason, a
 * running state turns its icon, and the others rest.
 */
import { t } from '#/foundation/texts/translator'
import { FormBanner } from './FormBanner'

interface FormSaveBannerProps {
  type: 'default' | 'saving' | 'saved' | 'loading' | 'syncing' | 'failed'
  title: string
  /** Why it could not be saved. */
  reason?: string
}

const running = ['saving', 'loading', 'syncing']

/** Whether what was answered is safe. */
export function FormSaveBanner({ type, title, reason = '' }: FormSaveBannerProps) {
  if (type === 'failed')
    return (
      <FormBanner icon="failed" look="failed">
        {t('online.saveFormResultError', title, reason)}
      </FormBanner>
    )
  const isRunning = running.includes(type)
  // `default` takes the bare key `forms.banner`; `saved` takes `forms.banner.saved`.
  return (
    <FormBanner icon={isRunning ? 'load' : 'selectedCircle'} isTurning={isRunning}>
      {t(type === 'default' ? 'forms.banner' : `forms.banner.${type}`)}
    </FormBanner>
  )
}
