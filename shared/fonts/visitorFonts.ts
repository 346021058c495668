import { useEffect } from 'react'
import type { WorkspaceFont } from './fontLoading'

let handed: WorkspaceFont[] | undefined

/** Those of the workspace whose work a visitor has open; undefined for its own people. */
export const visitorFonts = () => handed

/** Makes them known to a page. Most companies have none of their own, and their visitors fetch nothing more. */
export function offerVisitorFonts(target: Document = document): void {
  const files = handed ?? []
  if (files.length === 0) return
  void import('./fontLoading').then(({ offerFontFiles }) => offerFontFiles(files, target)).catch(() => undefined)
}

/** Visitors belong to no workspace: a page hands over the typefaces of what it shows, as long as it is open. */
export function useVisitorFonts(files: WorkspaceFont[] | undefined): void {
  useEffect(() => {
    if (!files) return undefined
    handed = files
    offerVisitorFonts()
    return () => {
      handed = undefined
    }
  }, [files])
}
