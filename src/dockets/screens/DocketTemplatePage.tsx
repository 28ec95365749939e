import type { RouteProps } from '#/state/navigation/matchRoute'
import { DigitalDocketEditor } from '../editor/DigitalDocketEditor'

/** A new docket of a template. */
export const DocketTemplatePage = ({ match }: RouteProps<'/docketTemplate/:id'>) => (
  <DigitalDocketEditor templateId={match.params.id} location={match.url} />
)
