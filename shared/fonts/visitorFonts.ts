import { useEffect } from 'react'
import { offerFontFiles, type WorkspaceFont } from './fontLoading'

let handed: WorkspaceFont[] | undefined

/** Those of the workspace whose work a visitor has open; undefined for its own people. */
export const visitorFonts = () => handed

/** Visitors belong to no workspace: a page hands over the typefaces of what it shows, as long as it is open. */
export function useVisitorFonts(files: WorkspaceFont[] | undefined): void {
  useEffect(() => {
    if (!files) return undefined
    handed = files
    offerFontFiles(files)
    return () => {
      handed = undefined
    }
  }, [files])
}
