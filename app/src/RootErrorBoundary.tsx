import { Component, type ErrorInfo, type ReactNode } from 'react'
import { translations } from '~/packages/core/translations'
import { localText } from '~/packages/db/textStore'
import { RootLoadingScreen } from './RootLoadingScreen'

declare global {
  interface Window {
    /** The last error that took the whole application down, also kept in the browser's storage. */
    __rootError?: string
  }
}

export function rootErrorText(error: unknown, componentStack: string): string {
  const { name = 'Error', message = String(error), stack = '' } = error instanceof Error ? error : {}
  return `${name}: ${message}\nSTACK:\n${stack}\nCOMPONENT:\n${componentStack}`
}

/** The last resort around everything. Only a reload leads out of it. */
export class RootErrorBoundary extends Component<{ children: ReactNode }, { hasFailed: boolean }> {
  state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  componentDidCatch(error: unknown, info: ErrorInfo) {
    console.error('[RootErrorBoundary] fatal render error — app tree unmounted', error, info)
    window.__rootError = rootErrorText(error, info.componentStack ?? '')
    localText.set('__rootError', window.__rootError)
  }

  render() {
    if (!this.state.hasFailed) return this.props.children
    return <RootLoadingScreen message={translations.t('common:appFailed', 'Something went wrong loading the app.')} />
  }
}
