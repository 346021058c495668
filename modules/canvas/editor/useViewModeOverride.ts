import { useEffect } from 'react'
import { useObservable } from '~/shared/editor/observable'
import { useCanvasEditor } from './CanvasEditorContext'
import type { ProjectType } from '~/shared/drawing/permissions/atomicPermission'

declare global {
  interface Window {
    /** The view that a test or a support session has chosen. */
    __TEST_PROJECT_TYPE__?: ProjectType
  }
}

const modes = new Set<unknown>(['design', 'template', 'restricted_design'])
const isMode = (mode: unknown): mode is ProjectType => modes.has(mode)

/** As whom a template is looked at: chosen here, or by the window event `zorvex:view-mode`. */
export function useViewModeOverride() {
  const { viewMode } = useCanvasEditor().design
  useEffect(() => {
    const follow = (event: Event) => {
      const mode: unknown = event instanceof CustomEvent ? event.detail?.mode : undefined
      if (isMode(mode)) viewMode.set(mode)
    }
    window.addEventListener('zorvex:view-mode', follow)
    return () => window.removeEventListener('zorvex:view-mode', follow)
  }, [viewMode])
  return {
    viewModeOverride: useObservable(viewMode),
    setViewMode(mode: ProjectType | undefined) {
      viewMode.set(mode)
      if (mode) window.__TEST_PROJECT_TYPE__ = mode
      else delete window.__TEST_PROJECT_TYPE__
    },
  }
}
