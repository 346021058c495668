import { Check, Copy, type LucideIcon } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { copySecret } from './copySecret'

type Props = {
  value: string
  label?: string
  onCopied?: () => void
  size?: 'icon' | 'sm'
  /** Where two of them stand side by side. */
  icon?: LucideIcon
}

export function CopySecretButton({ value, label, onCopied, size = 'icon', icon = Copy }: Props) {
  const { t } = useTranslation('passwords')
  const [copied, setCopied] = useState(false)
  useEffect(() => {
    if (!copied) return
    const timer = setTimeout(() => setCopied(false), 1500)
    return () => clearTimeout(timer)
  }, [copied])
  const copy = async () => {
    if (!(await copySecret(value))) {
      return showToast({ kind: 'error', title: t('copy.failed', 'Could not access the clipboard') })
    }
    setCopied(true)
    onCopied?.()
    showToast({ title: t('copy.done', 'Copied — clipboard clears in 30s') })
  }
  const words = label ?? t('copy.label', 'Copy')
  const shown = copied ? Check : icon
  if (size === 'icon') return <IconButton icon={shown} size="sm" label={words} onClick={() => void copy()} />
  return (
    <Button icon={shown} size="sm" onClick={() => void copy()}>
      {words}
    </Button>
  )
}
