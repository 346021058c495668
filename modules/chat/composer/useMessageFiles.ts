import { useEffect, useState } from 'react'
import { findDraftFiles, hearDraftFiles, keepDraftFiles, readDraftFiles } from './drafts'

export type ChangeFiles = (files: File[] | ((before: File[]) => File[])) => void

/** The files that go with a message, kept with its draft. */
export function useMessageFiles(draftKey: string): [files: File[], setFiles: ChangeFiles] {
  const [files, setFiles] = useState(() => readDraftFiles(draftKey))
  const [hasLooked, setLooked] = useState(!draftKey)
  useEffect(() => {
    if (hasLooked) return
    void findDraftFiles(draftKey).then((found) => {
      setFiles((chosen) => [...found.filter((file) => !chosen.includes(file)), ...chosen])
      setLooked(true)
    })
  }, [draftKey, hasLooked])
  useEffect(() => {
    if (draftKey && hasLooked) keepDraftFiles(draftKey, files)
  }, [draftKey, files, hasLooked])
  useEffect(() => hearDraftFiles(draftKey, (file) => setFiles((before) => [...before, file])), [draftKey])
  return [files, setFiles]
}
