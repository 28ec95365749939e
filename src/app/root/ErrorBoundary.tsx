import { Component, type ReactNode } from 'react'
import { errorText } from '#/util/errorText'
import { ErrorFallback } from './ErrorFallback'

interface State {
  error?: string
}

/** Whatever fails while it is drawn ends here, on a page that leads back into the app. */
export class ErrorBoundary extends Component<{ children: ReactNode }, State> {
  state: State = {}

  static getDerivedStateFromError(error: unknown): State {
    return { error: errorText(error) }
  }

  render(): ReactNode {
    const { error } = this.state
    return error === undefined ? this.props.children : <ErrorFallback error={error} />
  }
}
