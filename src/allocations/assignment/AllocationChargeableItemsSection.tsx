import { IonButton, IonIcon } from '@ionic/react'
import { add } from 'ionicons/icons'
import { useCallback, useEffect, useRef, useState } from 'react'
import { canEditChargeableItem } from '../canEditChargeableItem'
import { changeItem } from '#/chargeable-items/changeItem'
import { ChargeableItemCard } from '#/chargeable-items/ChargeableItemCard'
import { ChargeableItemSheet } from '#/chargeable-items/ChargeableItemSheet'
import type { ChargeableItemFormValues } from '#/chargeable-items/chargeableItemValues'
import { deleteItem } from '#/chargeable-items/deleteChargeableItem'
import {
  toChargeableItemFormValues,
  toMaterialTransactionInput,
} from '#/chargeable-items/materialTransactionInput'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { uploadCapturedDocketImage } from '#/data/files/pictureUploads'
import { getMaterialTransaction, getMaterialTransactionList } from '#/data/queryapi/reads'
import type { LegacyAllocation, MaterialTransaction } from '#/data/queryapi/records'
import { createMaterialTransaction } from '#/data/queryapi/writes/materialTransactions'
import { tellWhyNot } from '#/data/writing/tellWhyNot'
import { useOffline, useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { isMe } from '#/state/isMe'

/** What was used on the shift's task, and the sheet in which it is recorded. */
export function AllocationChargeableItemsSection({ allocation }: { allocation: LegacyAllocation }) {
  const toast = useToast()
  const { offline } = useOffline()
  const [items, setItems] = useState<readonly MaterialTransaction[]>([])
  const [isOpen, setOpen] = useState(false)
  /** Absent for a new one, null while it is read. */
  const [edited, setEdited] = useState<MaterialTransaction | null>()
  const { order, order_task } = allocation

  const load = useCallback(
    () =>
      getMaterialTransactionList({ order_task_id: String(order_task.id) }).then(
        (found) => found && setItems(found),
      ),
    [order_task.id],
  )
  useEffect(() => void load(), [load])

  /** Raised by each tap that opens the sheet: what was read for an earlier one comes too late. */
  const turn = useRef(0)
  const draft = useRef('')
  const openNew = () => {
    turn.current += 1
    draft.current = crypto.randomUUID()
    setEdited(undefined)
    setOpen(true)
  }
  const openItem = async ({ id }: MaterialTransaction) => {
    const thisTurn = (turn.current += 1)
    setEdited(null)
    setOpen(true)
    const item = await getMaterialTransaction(id)
    if (thisTurn !== turn.current) return
    setEdited(item)
    if (!item) setOpen(false)
  }
  const save = async (values: ChargeableItemFormValues): Promise<boolean> => {
    let isStored = true
    const { filepath: path, filename } = await uploadCapturedDocketImage({
      data: values.capturedDocket,
      onError() {
        isStored = false
        toast.error(t('ImageUploadFail'))
      },
    })
    if (!isStored) return false
    const photo = path ? { path, filename } : undefined
    const input = toMaterialTransactionInput(values, order.id, photo, edited ?? undefined)
    const toFields = (item: MaterialTransaction) =>
      toMaterialTransactionInput(toChargeableItemFormValues(item), order.id, undefined, item)
    const task = { order_task: { id: order_task.id } }
    const isSaved = edited
      ? await changeItem(edited, input, toFields)
      : (await createMaterialTransaction({ ...input, ...task }, draft.current)).success
    if (isSaved) void load()
    return isSaved
  }
  const remove = async (): Promise<boolean> => {
    const { success, isChanged } = tellWhyNot(await deleteItem(edited!))
    const isOver = success || !!isChanged
    if (isOver) void load()
    return isOver
  }

  return (
    <>
      {items.length > 0 && <SectionHeader text={t('Chargeable Items')} />}
      {items.map((item) => (
        <ChargeableItemCard
          key={item.id}
          name={item.material.name}
          quantity={item.quantity}
          rate={item.rate}
          activity={item.activity?.name}
          asset={item.asset?.name}
          supplier={item.supplier?.name}
          createdBy={isMe(item.created_by) ? null : item.created_by?.full_name}
          disabled={offline || !canEditChargeableItem(item, allocation)}
          onClick={() => void openItem(item)}
        />
      ))}
      {!offline && (
        <div className="buttons-floating assignment-add">
          <IonButton fill="outline" className="rounded" onClick={openNew}>
            <IonIcon slot="start" icon={add} />
            {t('AddChargeableItem')}
          </IonButton>
        </div>
      )}
      <ChargeableItemSheet
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        isLoading={edited === null}
        item={edited ? toChargeableItemFormValues(edited) : undefined}
        defaultDate={allocation.date}
        onSave={save}
        onDelete={edited ? remove : undefined}
      />
    </>
  )
}
