import { useEffect, useEffectEvent, useRef } from 'react'
import { storageService } from '#/offline/storageService'
import { onTabChange } from '#/offline/tabInUse'

/*
 * The camera takes so much of a phone's memory that the page may be loaded anew behind it: what was filled in so far
 * waits on the device.
 */

const KEY = 'profile_drafts'

/** Typing writes only when it comes to rest: the photos go along each time. */
const SETTLED_MS = 500

const change = (name: string, draft: object | undefined) =>
  storageService
    .changeItem(KEY, (stored) => ({ ...Object(stored), [name]: draft }) as Record<string, object>)
    // The storage has told the worker.
    .catch((error: unknown) => console.error('[gt]: Unable to keep a draft:', error))

/** The forms that are being filled in. One that was sent or given up is on screen for a moment still. */
const open = new Set<string>()

export function forgetDraft(name: string): Promise<void> {
  open.delete(name)
  return change(name, undefined)
}

/** What was filled in before, if anything. */
export const readDraft = <Values extends object>(name: string): Promise<Partial<Values> | undefined> =>
  storageService.getItem(KEY, {}).then(
    (drafts) => Object(drafts)[name] as Partial<Values> | undefined,
    () => undefined,
  )

interface KeepDraftProps {
  name: string
  values: object
  /** Other with each photo that comes, goes or has been stored: these are written at once. */
  photos: string
  /** Another tab has sent, or given up, all that is shown here. */
  onGone: () => void
}

/** Stands in the form. */
export function KeepDraft({ name, values, photos, onGone }: KeepDraftProps) {
  const first = useRef(values)
  const kept = useRef(photos)
  const wasFound = useRef(false)
  useEffect(() => {
    open.add(name)
    void readDraft(name).then((draft) => (wasFound.current = !!draft))
  }, [name])
  useEffect(() => {
    if (values === first.current) return
    const keep = () => {
      if (open.has(name)) void change(name, values)
    }
    const hasNewPhoto = kept.current !== photos
    kept.current = photos
    if (hasNewPhoto) return keep()
    const settling = setTimeout(keep, SETTLED_MS)
    return () => clearTimeout(settling)
  }, [name, values, photos])
  const follow = useEffectEvent(async () => {
    if (!open.has(name)) return
    // In its place another tab may have kept its own, or taken that away.
    if (values !== first.current) await change(name, values)
    else if (wasFound.current && !(await readDraft(name))) onGone()
  })
  useEffect(() => onTabChange(() => follow()), [])
  return null
}
