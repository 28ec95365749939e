import { useApolloClient } from '@apollo/client/react'
import { useState } from 'react'
import { bringPictures, type PickedImage } from '#/state/media'
import { isLocalOnlyId, makeLocalOnlyId } from '#/util/localIds'
import { sessionVar } from '#/util/sessionVar'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId } from '#/data/dashboard/cacheId'
import { getCaptureDocket, type TimesheetFragment } from '#/data/dashboard/documents'
import { uploadCapturedDocketAttachment } from '#/data/files/pictureUploads'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { setTimesheetCapturedDocket } from '../../record/edits'

type Docket = TimesheetFragment['capturedDocket']

export interface DocketForm {
  /** Absent as long as it was not changed; the picture is null when it was removed. */
  number?: string
  image?: PickedImage | null
}

/** The pictures that were uploaded here, by docket: the server knows these dockets only after the next save. */
const ownPictures = sessionVar<Readonly<Record<string, string>>>({})

/** The photographed docket of a timesheet: its picture, and what can be done with it. */
export function useCapturedDocketUpload(timesheetId: string, docket: Docket) {
  const client = useApolloClient()
  const toast = useToast()
  const [isLoading, setLoading] = useState(false)
  const [isUploading, setUploading] = useState(false)

  /** The address of the picture, which holds for a while; none when it can't be had. */
  async function findPicture(): Promise<string | null> {
    if (!docket) return null
    const own = ownPictures()[docket.id]
    if (own || isLocalOnlyId(docket.id)) return own ?? null
    setLoading(true)
    try {
      const { data } = await client.query({
        query: getCaptureDocket,
        variables: { id: docket.id },
        fetchPolicy: 'network-only',
      })
      return data?.capturedDocket?.url ?? null
    } catch (error) {
      console.error('[gt]: Unable to find the picture of a docket:', error)
      return null
    } finally {
      setLoading(false)
    }
  }

  async function upload({ number, image }: DocketForm, shownPicture: string | null): Promise<void> {
    const filePath = image ? await uploadCapturedDocketAttachment(image) : (docket?.filePath ?? null)
    // Whoever has left the page meanwhile may have given up its changes.
    if (!rawRecord(client.cache, cacheId('Timesheet', timesheetId))) return
    const id = makeLocalOnlyId()
    const picture = image?.localUrl ?? shownPicture
    if (picture) ownPictures({ ...ownPictures(), [id]: picture })
    setTimesheetCapturedDocket(timesheetId, {
      __typename: 'CapturedDocket',
      id,
      number: number ?? docket?.number ?? '',
      filePath,
    })
    toast.success(t('docket.uploaded.success'))
  }

  /** Tells whether it went well: else the sheet stays, with all that was entered. */
  async function submit(form: DocketForm, shownPicture: string | null): Promise<boolean> {
    setUploading(true)
    try {
      await bringPictures(() => upload(form, shownPicture))
      return true
    } catch (error) {
      console.error('[gt]: Unable to upload a docket:', error)
      toast.error(t('docket.uploaded.fail'))
      return false
    } finally {
      setUploading(false)
    }
  }

  function remove(): void {
    setTimesheetCapturedDocket(timesheetId, null)
    toast.success(t('docket.deleted.success'))
  }

  return { isLoading, isUploading, findPicture, submit, remove }
}
