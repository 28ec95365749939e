/*
 * Shows the user's avatar and asks for the profile while online. The picture doesn't come back
 * from loadProfile: it arrives in DataStore, and the observer renders again when it changes there.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { InitialsAvatar } from './InitialsAvatar'
import { OfflineStore } from '#/offline/OfflineStore'
import { AppStore } from '#/state/stores/AppStore'
import { DataStore } from '#/data/queryapi/stores/DataStore'
import './UserAvatar.css'

/** The signed-in user, by their initials until the picture is there. */
export const UserAvatar = observer(function UserAvatar({ sizePx = 32 }: { sizePx?: number }) {
  const { isOffline } = OfflineStore
  // Coming back online runs this again. A failure, be it of the import or of the request, is only
  // logged, and the avatar stays as it was.
  useEffect(() => {
    if (!isOffline) loadProfile().catch((error) => console.error('[gt]: Unable to load the picture:', error))
  }, [isOffline])

  return (
    <div className="user-avatar" style={{ width: sizePx, height: sizePx }}>
      <InitialsAvatar src={DataStore.profile.first?.thumbnail} alt={AppStore.user?.fullName ?? ''} />
    </div>
  )
})

/** Into `DataStore`, where it is asked for once. */
async function loadProfile(): Promise<void> {
  const { getProfile } = await import('#/data/queryapi/reads/people')
  await getProfile({ isQuiet: true })
}
