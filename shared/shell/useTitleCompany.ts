import { useEffect } from 'react'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { showTitleCompany } from '~/shared/ui/pageTitle'

/** Names the workspace in the browser's tab, as long as its pages are open. */
export function useTitleCompany() {
  const name = useCurrentWorkspace().currentWorkspace?.name ?? ''
  useEffect(() => {
    showTitleCompany(name)
    return () => showTitleCompany('')
  }, [name])
}
