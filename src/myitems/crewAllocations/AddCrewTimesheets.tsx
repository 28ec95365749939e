import { Formik } from 'formik'
import { useEffect, useState } from 'react'
import { AllowanceChoices } from '#/allocations/checkout/AllowanceChoices'
import { Accordion } from '#/components/classic/Accordion'
import { DetailRowList } from '#/components/classic/DetailRowList'
import { NumberField } from '#/components/classic/fields/NumberField'
import { PagedSelectField } from '#/components/classic/fields/PagedSelectField'
import { TextField } from '#/components/classic/fields/TextField'
import { TimeField } from '#/components/classic/fields/TimeField'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Screen } from '#/components/classic/Screen'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { findActivities } from '#/data/queryapi/reads/things'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { isoDatePart, makeFormattedDate } from '#/util/dates'
import { CrewAllocationStore } from './CrewAllocationStore'
import {
  commonProject,
  emptyActivity,
  newCrewTimesheet,
  toCrewTimesheet,
  validateCrewTimesheet,
  type CrewTimesheetValues,
} from './crewTimesheetValues'
import './AddCrewTimesheets.css'

/** One timesheet for all the shifts that were chosen; it waits among them until they are sent. */
export function AddCrewTimesheets() {
  const [shifts] = useState(() => CrewAllocationStore.selectedAllocations)
  const date = isoDatePart(shifts[0]?.date ?? '')
  // After a reload nobody is chosen any more.
  useEffect(() => {
    if (!date) RouteStore.popModal()
  }, [date])
  if (!date) return null

  const submit = async (values: CrewTimesheetValues) => {
    const { actionId } = RouteStore
    CrewAllocationStore.addTimesheet(toCrewTimesheet(values, date))
    CrewAllocationStore.setSelectedAllocations([])
    LegacyAnalytics.track('Crew Allocations', 'Add Timesheet', 'Submitted')
    await DialogStore.open({ title: 'Success', body: 'timesheet.createSuccess' })
    if (RouteStore.actionId === actionId) RouteStore.popModal()
  }
  return (
    <Formik
      initialValues={newCrewTimesheet(shifts)}
      validate={validateCrewTimesheet}
      validateOnChange={false}
      onSubmit={submit}
    >
      {({ values: { activities }, isSubmitting, setFieldValue, submitForm }) => (
        <Screen title="timesheet.addTimesheet">
          <Screen.Content>
            <DetailRowList
              rows={[
                { label: 'Date', text: makeFormattedDate(date).as('longStringDate') },
                {
                  label: 'Workers',
                  text: shifts.map(({ user }) => user?.full_name).join(', '),
                  wrap: true,
                },
              ]}
            />
            <div className="crew-timesheet">
              {activities.map((_, at) => (
                // Only the last can be taken away: its place stands for a row.
                <Activity key={at} name={`activities[${at}]`} projectId={commonProject(shifts)} />
              ))}
              <GlobalButton
                buttonText={t('timesheet.addActivity')}
                variant="ghost"
                onClick={() => void setFieldValue('activities', [...activities, emptyActivity], false)}
              />
              {activities.length > 1 && (
                <GlobalButton
                  buttonText={t('Delete')}
                  variant="ghost"
                  color="error"
                  onClick={() => void setFieldValue('activities', activities.slice(0, -1), false)}
                />
              )}
              <NumberField name="breakTime" label="common.BreakTime" minValue={0} />
              {AppStore.settingIsTrue(PlatformSettingKey.showAllowances) && (
                <Accordion>
                  <Accordion.Item title="Allowances" icon="dollar">
                    <AllowanceChoices />
                  </Accordion.Item>
                </Accordion>
              )}
              <TextField name="comments" label="Comments" rows={3} autoExpand />
            </div>
          </Screen.Content>
          <Screen.ToolbarButtons grow>
            <GlobalButton
              buttonText={t('Cancel')}
              variant="ghost"
              color="secondary"
              onClick={() => RouteStore.popModal()}
            />
            <GlobalButton buttonText={t('Add')} isDisabled={isSubmitting} onClick={() => void submitForm()} />
          </Screen.ToolbarButtons>
        </Screen>
      )}
    </Formik>
  )
}

function Activity({ name, projectId }: { name: string; projectId?: EntityId }) {
  const find = async (search: string) => {
    const found = await findActivities({ name: search, projectId })
    return (found ?? []).map((activity) => ({ value: activity.id, primary: activity.name }))
  }
  return (
    <div>
      <PagedSelectField name={`${name}.activity`} label="common.activity.single" onFetch={find} />
      <div className="crew-timesheet-times">
        <TimeField name={`${name}.start`} label="StartTime" />
        <TimeField name={`${name}.end`} label="EndTime" />
      </div>
    </div>
  )
}
