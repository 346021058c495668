import { Check } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

const shownFor = 2000

/** Says for a moment that a choice was stored. */
export function useSaved() {
  const [isShown, setShown] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  const tell = (isSaved: boolean) => {
    clearTimeout(timer.current)
    setShown(isSaved)
    timer.current = setTimeout(() => setShown(false), shownFor)
  }
  return { isShown, tell }
}

export function SavedIndicator({ show }: { show: boolean }) {
  const { t } = useTranslation('chat')
  return (
    <output className="flex h-5 items-center gap-1 text-xs text-green-text">
      {show && (
        <>
          <Check size={14} aria-hidden />
          {t('preferences.saved', 'Saved')}
        </>
      )}
    </output>
  )
}
