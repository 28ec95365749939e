import { useEffect, useMemo, useState } from 'react'
import { ActionBarScreen } from '#/components/classic/ActionBarScreen'
import { CancelButton } from '#/components/classic/CancelButton'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { AutocompleteFetch } from '#/data/queryapi/autocomplete/AutocompleteFetch'
import { addOrder } from '#/data/queryapi/writes/orders'
import { Form, ValidationService } from '#/forms-engine'
import { useBusy } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { createOrderFields, toOrderCreate } from './createOrderFields'
import { useOrderAnswers } from './useOrderAnswers'
import './CreateOrder.css'

const track = (label: string, properties?: Record<string, unknown>) =>
  LegacyAnalytics.track('My Items', 'Orders', label, properties)

export function CreateOrder({ match }: RouteProps<'/myitems/orders/create'>) {
  const fields = useMemo(() => createOrderFields(FeatureFlags.order_v2.isEnabled()), [])
  const [choices] = useState(() => new AutocompleteFetch())
  const [validation] = useState(() => new ValidationService())
  const [isSaving, whileSaving] = useBusy()
  const [draft] = useState(() => crypto.randomUUID())
  const { answers, change, newest } = useOrderAnswers()
  useEffect(() => track('Order Creation Started'), [])

  const create = async () => {
    if (!validation.validate(fields, { ...newest.current })) return
    const order = toOrderCreate(newest.current)
    const told = { client_id: order.client.id, project_id: order.project?.id }
    const { actionId } = RouteStore
    track('Order Created', told)
    const { success } = await whileSaving(addOrder(order, draft))
    if (!success) return
    await DialogStore.open({ title: 'Success', body: 'myitems.myorders.create.successful' })
    track('Success Confirmed', told)
    if (RouteStore.actionId === actionId) RouteStore.popModal()
  }
  return (
    <ActionBarScreen title="myitems.myorders.create" location={match.url} rememberScroll waiting={isSaving}>
      <ActionBarScreen.Content>
        <div className="create-order">
          <Form
            metadata={fields}
            value={answers}
            dataManager={choices}
            validationService={validation}
            ordinalType="none"
            onChange={change}
          />
        </div>
      </ActionBarScreen.Content>
      <ActionBarScreen.ActionBarButtons grow>
        <CancelButton onClick={RouteStore.popModal} />
        <GlobalButton buttonText={t('Create')} isDisabled={isSaving} onClick={create} />
      </ActionBarScreen.ActionBarButtons>
    </ActionBarScreen>
  )
}
