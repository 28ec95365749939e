import { Formik } from 'formik'
import { observer } from 'mobx-react-lite'
import { Accordion } from '#/components/classic/Accordion'
import { DetailRowList } from '#/components/classic/DetailRowList'
import { formValidators } from '#/components/classic/fields/formValidators'
import { NumberField } from '#/components/classic/fields/NumberField'
import { SignatureField } from '#/components/classic/fields/SignatureField'
import { TextField } from '#/components/classic/fields/TextField'
import { validateForm } from '#/components/classic/fields/validateForm'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Screen } from '#/components/classic/Screen'
import { Typography } from '#/components/classic/Typography'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { makeFormattedDate } from '#/util/dates'
import { AllowanceChoices } from './AllowanceChoices'
import { ChosenRecords } from './ChosenRecords'
import { initialCheckOut, lacksSignature, maxCommentLength, type CheckOutValues } from './checkOutValues'
import './CheckOutForm.css'

interface CheckOutFormProps {
  allocation: LegacyAllocation
  onSubmit: (values: CheckOutValues) => Promise<void>
}

/** What goes into the timesheet that the check-out makes. */
export const CheckOutForm = observer(function CheckOutForm({ allocation, onSubmit }: CheckOutFormProps) {
  const isOn = (setting: string) => AppStore.settingIsTrue(setting)
  const { check_in_time } = allocation
  const started = makeFormattedDate(check_in_time, 'timeZone')
  return (
    <Formik
      initialValues={initialCheckOut(allocation)}
      validate={(values) => validateForm(values, { email: [formValidators.email] })}
      validateOnChange={false}
      onSubmit={onSubmit}
    >
      {({ values, isSubmitting, submitForm }) => (
        <Screen title="timesheet.addTimesheet" waiting={isSubmitting}>
          <Screen.Content>
            <DetailRowList
              rows={[
                { label: 'Date', text: makeFormattedDate(allocation.date).as('longStringDate') },
                { label: 'CheckIn', text: check_in_time && started.as('time') },
              ]}
            />
            <Accordion>
              {isOn(PlatformSettingKey.showCheckoutBreaktime) && (
                <Accordion.Item title="Activities" icon="time" initiallyOpen>
                  <div className="check-out-fields">
                    <NumberField name="breakTime" label="common.BreakTime" minValue={0} />
                  </div>
                </Accordion.Item>
              )}
              {allocation.my_assets.length > 0 && (
                <Accordion.Item title="Assets" icon="asset">
                  <ChosenRecords name="assets" records={allocation.my_assets.map(({ asset }) => asset)} />
                </Accordion.Item>
              )}
              {isOn(PlatformSettingKey.showAllowances) && (
                <Accordion.Item title="Allowances" icon="dollar">
                  <AllowanceChoices />
                </Accordion.Item>
              )}
              {isOn(PlatformSettingKey.requireTimesheetSignature) && (
                <Accordion.Item title="Signature" icon="signature" initiallyOpen>
                  <div className="check-out-fields">
                    <SignatureField name="signature" initialValue={values.signature} />
                    <TextField name="signatureName" label="Name" />
                  </div>
                </Accordion.Item>
              )}
              {!OfflineStore.isOffline && (
                <Accordion.Item title="timesheet.emailthistimesheet" icon="email">
                  <div className="check-out-fields">
                    <TextField name="email" label="Email" inputMode="email" />
                  </div>
                </Accordion.Item>
              )}
            </Accordion>
            <div className="check-out-fields">
              <TextField name="comments" label="Comments" rows={3} autoExpand />
              <Typography size="small" color={hasRoom(values) ? 'hint' : 'error'}>
                {`${t('Characters')} ${values.comments.length} / ${maxCommentLength}`}
              </Typography>
            </div>
          </Screen.Content>
          <Screen.ToolbarButtons
            grow
            helper={
              lacksSignature(values) ? { text: 'timesheet.signatureRequired', icon: 'signature' } : null
            }
          >
            <GlobalButton
              buttonText={t('Cancel')}
              variant="ghost"
              color="secondary"
              isDisabled={isSubmitting}
              onClick={() => RouteStore.popModal()}
            />
            <GlobalButton
              buttonText={t('Add')}
              isDisabled={isSubmitting || lacksSignature(values) || !hasRoom(values)}
              onClick={() => void submitForm()}
            />
          </Screen.ToolbarButtons>
        </Screen>
      )}
    </Formik>
  )
})

const hasRoom = ({ comments }: CheckOutValues) => comments.length <= maxCommentLength
