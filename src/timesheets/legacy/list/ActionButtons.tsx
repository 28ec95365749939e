import { GlobalButton } from '#/components/classic/GlobalButton'
import { t } from '#/foundation/texts/translator'
import type { TimesheetAction } from './timesheetActions'

export const ActionButtons = ({ actions }: { actions: readonly TimesheetAction[] }) =>
  actions.map(({ label, ...button }) => <GlobalButton key={label} buttonText={t(label)} {...button} />)
