/*
 * Hands the route's docket id and URL to the view of a submitted docket.
 */
import type { RouteProps } from '#/state/navigation/matchRoute'
import { DocketResultView } from '../view/DocketResultView'

export const DigitalDocketView = ({ match }: RouteProps<'/digitaldocket/view/:id'>) => (
  <DocketResultView id={match.params.id} location={match.url} />
)
