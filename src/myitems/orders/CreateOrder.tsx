import { useEffect, useMemo, useRef, useState } from 'react'
import { ActionBarScreen } from '#/components/classic/ActionBarScreen'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { AutocompleteFetch } from '#/data/queryapi/autocomplete/AutocompleteFetch'
import { getProjectLocation } from '#/data/queryapi/reads/orders'
import { addOrder } from '#/data/queryapi/writes/orders'
import { Form, ValidationService, type FormChange } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { createOrderFields, newOrder, toOrderCreate, type OrderAnswers } from './createOrderFields'
import './CreateOrder.css'

const track = (label: string, properties?: Record<string, unknown>) =>
  LegacyAnalytics.track('My Items', 'Orders', label, properties)

export function CreateOrder({ match }: RouteProps<'/myitems/orders/create'>) {
  const fields = useMemo(() => createOrderFields(FeatureFlags.order_v2.isEnabled()), [])
  const [choices] = useState(() => new AutocompleteFetch())
  const [validation] = useState(() => new ValidationService())
  const [isSaving, setSaving] = useState(false)
  const { answers, change, newest } = useOrderAnswers()
  useEffect(() => track('Order Creation Started'), [])

  const create = async () => {
    if (!validation.validate(fields, { ...newest.current })) return
    const order = toOrderCreate(newest.current)
    const told = { client_id: order.client.id, project_id: order.project?.id }
    const { actionId } = RouteStore
    setSaving(true)
    track('Order Created', told)
    const { success } = await addOrder(order)
    setSaving(false)
    if (!success) return
    await DialogStore.open({ title: 'Success', body: 'myitems.myorders.create.successful' })
    track('Success Confirmed', told)
    if (RouteStore.actionId === actionId) RouteStore.popModal()
  }
  return (
    <ActionBarScreen title="myitems.myorders.create" location={match.url} rememberScroll>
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
        <GlobalButton
          buttonText={t('Cancel')}
          variant="ghost"
          color="secondary"
          onClick={RouteStore.popModal}
        />
        <GlobalButton buttonText={t('Create')} isDisabled={isSaving} onClick={() => void create()} />
      </ActionBarScreen.ActionBarButtons>
    </ActionBarScreen>
  )
}

/** The form's answers; a chosen project brings its address along. */
function useOrderAnswers() {
  const [answers, setAnswers] = useState<Readonly<Record<string, unknown>>>(() => ({ ...newOrder() }))
  const newest = useRef(answers as unknown as OrderAnswers)
  const keep = (next: OrderAnswers) => {
    newest.current = next
    setAnswers({ ...next })
  }

  const bringAddress = async (projectId: string) => {
    const project = await getProjectLocation(projectId)
    const location = project?.address?.full_address
    if (location && newest.current.project?.value === projectId) keep({ ...newest.current, location })
  }

  const change = (value: Record<string, unknown>, { id }: Partial<FormChange> = {}) => {
    const next = value as unknown as OrderAnswers
    // What belonged to the former client or project goes with it; the form itself empties the choices.
    if (id !== 'client' && id !== 'project') return keep(next)
    keep({ ...next, location: '', contacts: null, ...(id === 'client' && { project: null }) })
    if (id === 'project' && next.project) void bringAddress(next.project.value)
  }
  return { answers, change, newest }
}
