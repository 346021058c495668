import { useSyncExternalStore } from 'react'
import { workspaceChanged } from '~/packages/core/workspace/currentWorkspace'
import { resolveBrandName } from './brandName'

const changes = [workspaceChanged, 'workspace:purge-caches']

function subscribe(onChange: () => void) {
  for (const name of changes) window.addEventListener(name, onChange)
  return () => changes.forEach((name) => window.removeEventListener(name, onChange))
}

/** What the product is called in the workspace that is open. */
export const useBrandName = (): string => useSyncExternalStore(subscribe, resolveBrandName)
