import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { showToast } from '~/shared/ui/showToast'

const shownFor = 2000

/** Copies a value, and says for two seconds which one it was. */
export function useCopied() {
  const { t } = useTranslation('brand')
  const [copied, setCopied] = useState<string>()
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  const copy = async (value: string) => {
    if (!(await copyTextToClipboard(value))) {
      return showToast({ kind: 'error', title: t('notCopied', 'The browser did not allow copying') })
    }
    clearTimeout(timer.current)
    setCopied(value)
    timer.current = setTimeout(() => setCopied(undefined), shownFor)
  }
  return { copied, copy }
}
