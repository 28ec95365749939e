import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Screen } from '#/components/classic/Screen'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'

/** In place of a form that is not there, or can't be had. */
export const MissingForm = ({ reason }: { reason: string }) => (
  <Screen title="Form">
    <Screen.Content>
      <EmptyStateNotice icon="form" primaryText={reason} />
    </Screen.Content>
    <Screen.ToolbarButtons grow>
      <GlobalButton buttonText={t('error.goBack')} fullWidth onClick={() => RouteStore.back()} />
    </Screen.ToolbarButtons>
  </Screen>
)
