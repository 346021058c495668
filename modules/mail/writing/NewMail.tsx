import { useEffect, useEffectEvent } from 'react'
import { writeMail } from '~/shared/mail/writeMail'
import type { NewRecordProps } from '~/shared/nav/feature'

/** "Mail" behind "+": opens the mail that stays beside the page. */
export function NewMail({ onClose }: NewRecordProps) {
  const open = useEffectEvent(() => {
    writeMail()
    onClose()
  })
  useEffect(() => open(), [])
  return null
}
