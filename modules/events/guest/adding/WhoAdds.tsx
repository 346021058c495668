import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { rememberGuest, useGuest } from '~/modules/events/services/guest'
import type { EventBoard } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { useForm } from '~/shared/records/useForm'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { asksForAddress } from './useIsKnown'
import { tellHost } from './waitingPhotos'

type Props = { access: LinkAccess; board: Pick<EventBoard, 'id' | 'settings'>; onTold?: (name: string) => void }

/** Asks who adds something, once for each event, with what they said at the last one. */
export function WhoAdds({ access, board, onTold }: Props) {
  const { t } = useTranslation('social')
  const guest = useGuest()
  const wantsAddress = asksForAddress(board)
  const [id] = useState(() => crypto.randomUUID())
  const { values, field, check } = useForm({ name: guest.name, email: guest.email ?? '' }, ({ name, email }) => ({
    name: !name.trim() && t('nameMissing', 'Enter your name'),
    email: wantsAddress && !isEmail(email) && t('emailMissing', 'Enter your email address'),
  }))
  const tell = useMutation({
    mutationFn: async () => {
      const [name, email] = [values.name.trim(), values.email.trim()]
      if (wantsAddress) {
        const { toldEvents = [], untoldLinks = [] } = guest
        const isTold = await tellHost(access.link, id, { name, email })
        rememberGuest({
          name,
          email,
          toldEvents: [...toldEvents, board.id],
          untoldLinks: isTold ? untoldLinks : [...untoldLinks, access.link],
        })
      } else rememberGuest({ name })
      onTold?.(name)
    },
    meta: { failureTitle: t('notTold', 'That could not be sent') },
  })
  return (
    <form
      noValidate
      action={() => {
        if (check()) tell.mutate()
      }}
      className="grid gap-4 p-4"
    >
      <TextField
        size="lg"
        label={t('yourName', 'Your name')}
        help={t('yourNameHelp', 'It appears beside what you add.')}
        maxLength={80}
        {...field('name')}
        autoComplete="name"
      />
      {wantsAddress && (
        <TextField
          size="lg"
          type="email"
          label={t('yourEmail', 'Your email address')}
          help={t('yourEmailHelp', 'Only the host sees it.')}
          {...field('email')}
          autoComplete="email"
        />
      )}
      <Button size="lg" type="submit" variant="primary" loading={tell.isPending}>
        {t('goOn', 'Continue')}
      </Button>
    </form>
  )
}
