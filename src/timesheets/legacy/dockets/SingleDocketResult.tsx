import { DocketResultView } from '#/dockets/view/DocketResultView'
import type { RouteProps } from '#/state/navigation/matchRoute'

/** A docket that could go along with a timesheet. */
export const SingleDocketResult = ({
  match: { url, params },
}: RouteProps<'/timesheets/add/docket/:id/details'>) => <DocketResultView id={params.id} location={url} />
