import type { RouteProps } from '#/state/navigation/matchRoute'
import { FormResultEditor } from '../editor/FormResultEditor'

/** A new result of a form. */
export const AddFormResult = ({ match }: RouteProps<'/form/:id'>) => (
  <FormResultEditor formId={match.params.id} location={match.url} />
)
