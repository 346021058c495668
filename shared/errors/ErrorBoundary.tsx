import { Component, type ErrorInfo, type ReactNode } from 'react'
import { createErrorId } from '~/packages/core/errors/errorReport'
import { readLastUserAction } from '~/packages/core/errors/lastAction'
import { reportedNumber } from '~/packages/core/errors/reportedErrors'

export type Failure = {
  error: unknown
  errorId: string
  capturedAt: string
  lastAction?: string
  componentStack?: string | null
}

export function failureOf(error: unknown, now = new Date()): Failure {
  return {
    error,
    errorId: reportedNumber(error, now) ?? createErrorId(now),
    capturedAt: now.toISOString(),
    lastAction: readLastUserAction(),
  }
}

type Props = {
  /** In square brackets before each line in the console. */
  tag: string
  /** A new value shows the children again. */
  resetKey?: unknown
  fallback: (failure: Failure, retry: () => void) => ReactNode
  /** Where a failure is no error worth a line in red. */
  log?: (error: unknown, info: ErrorInfo) => void
  children: ReactNode
}

type State = { failure?: Failure; resetKey?: unknown }

/** Shows something else where the children throw while they are drawn. */
export class ErrorBoundary extends Component<Props, State> {
  state: State = {}

  static getDerivedStateFromError(error: unknown): State {
    return { failure: failureOf(error) }
  }

  static getDerivedStateFromProps({ resetKey }: Props, state: State): State | null {
    return resetKey === state.resetKey ? null : { resetKey, failure: undefined }
  }

  componentDidCatch(error: unknown, info: ErrorInfo) {
    const { tag, log = (...details) => console.error(`[${tag}] Caught error:`, ...details) } = this.props
    log(error, info)
    this.setState(({ failure }) => ({ failure: failure && { ...failure, componentStack: info.componentStack } }))
  }

  retry = () => this.setState({ failure: undefined })

  render() {
    const { failure } = this.state
    return failure ? this.props.fallback(failure, this.retry) : this.props.children
  }
}
