/*
 * Draws an icon link that carries both an address made from the number and a click handler made
 * from the whole target. The name goes into the label, because an icon alone says nothing to a
 * screen reader.
 */
import { Phone } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callLink } from '~/shared/ui/contactLinks'
import { IconLink } from '~/shared/ui/IconLink'
import type { CallTarget } from './askedCall'
import { useCallFromList } from './useCallFromList'

/** The phone beside whoever can be called. */
export function CallButton({ target, size }: { target: CallTarget & { name: string }; size?: 'sm' | 'md' }) {
  const { t } = useTranslation('calls')
  const { startCallFromList } = useCallFromList()
  return (
    <IconLink
      icon={Phone}
      size={size}
      label={t('callName', 'Call {{name}}', { name: target.name })}
      href={callLink(target.phone)}
      onClick={startCallFromList(target)}
    />
  )
}
