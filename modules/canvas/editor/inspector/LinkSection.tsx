import { Plus, X } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { elementLink } from '~/shared/drawing/elements/elementLink'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'
import { InspectorSection } from './InspectorSection'
import { sharedValue, useElementChange } from './useElementChange'

/** Where a click on the elements leads those who look at the design. */
export function LinkSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('common')
  const { canChange, change } = useElementChange(elements, { href: undefined })
  const [isAdding, setAdding] = useState(false)
  const isLinked = elements.some(({ href }) => href)
  const written = sharedValue(elements, ({ href }) => href ?? '')
  const remove = () => {
    setAdding(false)
    change({ href: undefined })
  }
  const button = isLinked ? (
    <IconButton size="sm" icon={X} label={t('link.remove', 'Remove link')} onClick={remove} />
  ) : (
    <IconButton size="sm" icon={Plus} label={t('link.add', 'Add link')} onClick={() => setAdding(true)} />
  )
  return (
    <InspectorSection title={t('i18n.link', 'Link')} actions={canChange && (isLinked || !isAdding) && button}>
      {(isLinked || isAdding) && (
        <LinkField
          // What was typed and not taken belongs to the elements for which it was typed.
          key={`${elements.map(({ id }) => id).join()} ${written}`}
          written={written}
          isNew={!isLinked}
          disabled={!canChange}
          onWrite={(href) => (href ? change({ href }) : remove())}
        />
      )}
    </InspectorSection>
  )
}

type FieldProps = {
  /** Nothing where the elements lead to different places. */
  written: string | undefined
  isNew: boolean
  disabled: boolean
  onWrite: (address: string) => void
}

function LinkField({ written, isNew, disabled, onWrite }: FieldProps) {
  const { t } = useTranslation('common')
  const [typed, setTyped] = useState(written ?? '')
  const [isRefused, setRefused] = useState(false)
  const take = () => {
    const text = typed.trim()
    if (text === (written ?? '')) return setRefused(false)
    const address = elementLink(text)
    setRefused(!!text && !address)
    if (address || !text) onWrite(address ?? '')
  }
  return (
    <TextField
      label={t('i18n.link', 'Link')}
      hideLabel
      inset
      size="sm"
      type="text"
      inputMode="url"
      dir="ltr"
      autoComplete="off"
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked for it
      autoFocus={isNew}
      value={typed}
      disabled={disabled}
      placeholder={written === undefined ? t('link.mixed', 'Mixed') : t('link.urlPlaceholder', 'https://example.com')}
      problem={isRefused ? t('link.refused', 'Write a web, email or phone address') : undefined}
      onChange={setTyped}
      onBlur={take}
      onKeyDown={(event: KeyboardEvent) => event.key === 'Enter' && take()}
    />
  )
}
