import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleCheck, KeyRound } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Button } from '~/shared/ui/Button'
import { useSinceOpening } from '~/shared/ui/useSinceOpening'
import { notePasswordSet, refusePasswordPrompt, shouldPromptSetPassword, snoozePasswordPrompt } from './passwordPrompt'
import { savePassword } from '~/modules/auth/services/passwords/savePassword'

const SetPasswordDialog = lazyPart(() => import('./SetPasswordDialog').then((file) => file.SetPasswordDialog))

/** Offers a password to people who sign in by mail, in a line above the page. */
export function OfferedPassword() {
  const { t } = useTranslation('common')
  const [isOpen, setOpen] = useState(false)
  const [isOver, setOver] = useState(false)
  const { data } = useQuery({
    queryKey: ['password-offer'],
    queryFn: () => shouldPromptSetPassword(),
    staleTime: Infinity,
  })
  const offer = useSinceOpening(data)
  const save = useMutation({
    mutationFn: (password: string) => savePassword(password),
    meta: { tellsFailure: true },
    onSuccess: () => {
      if (offer?.show) notePasswordSet(offer.userId)
      setOpen(false)
      setTimeout(() => setOver(true), 2200)
    },
  })
  if (!offer?.show || isOver) return null
  const { userId } = offer
  const leave = (note: (userId: string) => void) => {
    note(userId)
    setOver(true)
  }
  if (save.isSuccess) {
    return (
      <output className="flex min-h-11 items-center gap-2 border-b bg-green-soft px-4 text-sm text-green-text md:px-6">
        <CircleCheck size={16} aria-hidden />
        {t('setPassword.done', 'Your password is set')}
      </output>
    )
  }
  return (
    <section
      aria-label={t('setPassword.title', 'Set a password')}
      className="flex min-h-11 flex-wrap items-center gap-x-3 gap-y-1 border-b bg-card px-4 py-1.5 text-sm md:px-6"
    >
      <KeyRound size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
      <span className="min-w-48 flex-1">
        {t('setPassword.offer', 'With a password you can sign in without opening your email.')}
      </span>
      <span className="flex gap-1">
        <Button size="sm" variant="ghost" onClick={() => leave(refusePasswordPrompt)}>
          {t('setPassword.never', 'Never')}
        </Button>
        <Button size="sm" variant="ghost" onClick={() => leave(snoozePasswordPrompt)}>
          {t('setPassword.later', 'Not now')}
        </Button>
        <Button size="sm" onClick={() => setOpen(true)}>
          {t('setPassword.title', 'Set a password')}
        </Button>
      </span>
      {isOpen && (
        <Suspense>
          <SetPasswordDialog
            isSaving={save.isPending}
            error={save.error}
            onSave={(password) => save.mutate(password)}
            onClose={() => setOpen(false)}
          />
        </Suspense>
      )}
    </section>
  )
}
