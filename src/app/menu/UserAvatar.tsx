/*
 * Draws the initials of AppStore's user in a square box, 32 pixels wide by default; without a user
 * the name is empty.
 */
import { observer } from 'mobx-react-lite'
import { InitialsAvatar } from '#/components/kit/InitialsAvatar'
import { AppStore } from '../stores/AppStore'
import './UserAvatar.css'

/** The signed-in user. */
export const UserAvatar = observer(function UserAvatar({ sizePx = 32 }: { sizePx?: number }) {
  return (
    <div className="user-avatar" style={{ width: sizePx, height: sizePx }}>
      <InitialsAvatar alt={AppStore.user?.fullName ?? ''} />
    </div>
  )
})
