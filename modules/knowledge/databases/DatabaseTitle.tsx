import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = {
  title: string | null
  /** Somebody has just made it, and gives it a name first. */
  isNew: boolean
  /** Absent for those who may only read. */ onWrite?: (title: string) => void
  /** Enter goes on in the rows. */
  onLeave: () => void
}

/** The name of a database, written in its place. Without one it only waits for it where somebody writes. */
export function DatabaseTitle({ title, isNew, onWrite, onLeave }: Props) {
  const { t } = useTranslation('kb')
  const [typed, setTyped] = useState<string>()
  if (!onWrite) return title ? <h3 className="heading pb-2 text-xl">{title}</h3> : null
  const finish = () => {
    if (typed !== undefined && typed.trim() !== (title ?? '')) onWrite(typed.trim())
    setTyped(undefined)
  }
  return (
    <input
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- as one goes on from the line in which it was made
      autoFocus={isNew}
      value={typed ?? title ?? ''}
      aria-label={t('database.title', 'Name of the database')}
      placeholder={t('database.untitled', 'Untitled database')}
      onChange={(event) => setTyped(event.target.value)}
      onBlur={finish}
      onKeyDown={(event) => {
        if (event.key === 'Enter' && !event.nativeEvent.isComposing) {
          // It would press the cell in which it arrives.
          event.preventDefault()
          onLeave()
        }
        if (event.key === 'Escape') setTyped(undefined)
      }}
      className="heading w-full bg-transparent pb-2 text-xl outline-none placeholder:text-subtle-foreground"
    />
  )
}
