import { useMutation } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { equityToday } from '~/modules/legal/equity/shares'
import type { Choices, OpenedFile } from './checkedImport'
import { checkFiles, type CheckedFiles } from './checkFiles'
import { readRegister } from './importingData'

type Asked = { files: OpenedFile[]; choices: Choices }

/** Compares files with the register as it is now. A new check takes the place of one that still runs. */
export function useFileCheck(entityId: string) {
  const { t, i18n } = useTranslation('equity')
  const running = useRef<AbortController>(null)
  const [progress, setProgress] = useState(0)
  const [checked, setChecked] = useState<CheckedFiles>()
  const run = useMutation({
    mutationFn: async ({ files, choices }: Asked) => {
      running.current?.abort()
      const { signal } = (running.current = new AbortController())
      setProgress(0)
      const register = await readRegister(entityId)
      const how = { register, choices, locale: i18n.language, today: equityToday(), signal, onProgress: setProgress }
      const answer = await checkFiles(files, how)
      if (answer && !signal.aborted) setChecked(answer)
    },
    meta: { failureTitle: t('move.notChecked', 'The files could not be compared with the register') },
  })
  return {
    checked,
    progress,
    isRunning: run.isPending,
    hasFailed: run.isError,
    check: run.mutate,
    stop: () => {
      running.current?.abort()
      setChecked(undefined)
    },
  }
}
export type FileCheck = ReturnType<typeof useFileCheck>
