import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { EmptyStateNotice } from './EmptyStateNotice'
import { GlobalButton } from './GlobalButton'
import type { IconName } from './iconPictures'
import { Screen } from './Screen'

interface MissingRecordProps {
  /** A translation key. */
  title: string
  icon: IconName
  /** Already translated. */
  reason: string
}

/** In place of a record that is not there, or can't be had. */
export const MissingRecord = ({ title, icon, reason }: MissingRecordProps) => (
  <Screen title={title}>
    <Screen.Content>
      <EmptyStateNotice icon={icon} primaryText={reason} />
    </Screen.Content>
    <Screen.ToolbarButtons grow>
      <GlobalButton buttonText={t('error.goBack')} fullWidth onClick={() => RouteStore.back()} />
    </Screen.ToolbarButtons>
  </Screen>
)
