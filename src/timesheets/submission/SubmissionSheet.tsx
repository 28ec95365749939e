import { observer } from 'mobx-react-lite'
import { usePageElement } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { SignatureSheet } from './SignatureSheet'
import type { Submission } from './useSubmission'

/** Where the worker signs what they submit. */
export const SubmissionSheet = observer(function SubmissionSheet({ sheet }: Pick<Submission, 'sheet'>) {
  return (
    <SignatureSheet
      {...sheet}
      presentingElement={usePageElement()}
      signButtonText={t('Submit')}
      attestationText={
        FeatureFlags.timesheet_attestation.isEnabled()
          ? String(AppStore.platformSettings[PlatformSettingKey.timesheetAttestation] ?? '')
          : null
      }
    />
  )
})
