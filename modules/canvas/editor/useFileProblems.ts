import { useEffect } from 'react'
import type { FileUpload } from '~/shared/ui/FileDrop'
import { showToast } from '~/shared/ui/showToast'

/** Files that were dropped on the page have no list in which to say what is wrong with them. */
export function useFileProblems(uploads: FileUpload[]): void {
  const failed = uploads.findLast(({ problem }) => problem)
  const { id, name, problem } = failed ?? {}
  useEffect(() => {
    if (id && name && problem) showToast({ kind: 'error', title: problem, text: name })
  }, [id, name, problem])
}
