import { t } from '#/foundation/texts/translator'
import { sessionVar } from '#/util/sessionVar'
import { DialogStatus } from './DialogStatus'
import type { StatusDialogProps } from './StatusDialog'

export type AsyncDialogDetails = StatusDialogProps

/** Holds functions: it lives in memory only and never enters the cache. */
export const globalAsyncDialogDetailsVar = sessionVar<AsyncDialogDetails | null>(null)

const change = (details: AsyncDialogDetails) =>
  void globalAsyncDialogDetailsVar({ ...globalAsyncDialogDetailsVar(), ...details })

/** Shows that an operation runs. There is one such dialog for the whole app: an earlier one gives way. */
export const openGlobalAsyncDialog = (details: Omit<AsyncDialogDetails, 'status'>): void =>
  void globalAsyncDialogDetailsVar({ ...details, status: DialogStatus.loading })

/** The dialog shows the success, then calls `onSuccess` by itself. */
export const setGlobalAsyncDialogSuccess = (): void => change({ status: DialogStatus.success })

/** The dialog stays until the user has read the message, which `saysAll` or stands below the usual one. */
export const setGlobalAsyncDialogError = (message?: string, saysAll = false): void =>
  change({ [saysAll ? 'messageError' : 'secondaryMessageError']: message, status: DialogStatus.error })

export const closeGlobalAsyncDialog = (): void => change({ status: DialogStatus.idle })

/** Asks in the dialog that then goes on to the operation; gives whether the user agrees. */
export const confirmInGlobalAsyncDialog = (details: Omit<AsyncDialogDetails, 'status'>) =>
  new Promise<boolean>((resolve) => {
    globalAsyncDialogDetailsVar({
      primaryButtonConfirm: { text: t('dialog.confirm'), onClick: () => resolve(true) },
      secondaryButtonConfirm: {
        text: t('Cancel'),
        onClick() {
          closeGlobalAsyncDialog()
          resolve(false)
        },
      },
      ...details,
      status: DialogStatus.confirm,
    })
  })
