/*
 * Sends a note-taker to a meeting whose link the person pastes, or explains what to do when none
 * is connected. The typed link is trimmed, completed and checked in send, then passed to deployBot
 * through a mutation. A bad link and a failed request share one alert below the field, and typing
 * clears both. Each attempt carries an id made beforehand, which is replaced once the attempt has
 * ended.
 */
import { useMutation } from '@tanstack/react-query'
import { Bot, Mic } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MissingSettings } from '~/shared/connections/MissingSettings'
import { failureText } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { deployBot } from './useActiveBots'

type Props = { isConnected: boolean; /** What an operator has to set. */ missing: readonly string[] }

/** Takes the link of a meeting elsewhere. */
export function SendNoteTaker({ isConnected, missing }: Props) {
  const { t } = useTranslation('notes')
  const workspaceId = useWorkspaceId()
  const navigate = useNavigate()
  const [link, setLink] = useState('')
  // Made in an initializer so that it is created once on mount and stays the same across renders
  // until an attempt settles.
  const [id, setId] = useState(() => crypto.randomUUID())
  const [isWrong, setWrong] = useState(false)
  const sending = useMutation({
    mutationFn: (meeting_url: string) => deployBot({ id, workspace_id: workspaceId, meeting_url }),
    // The field is emptied on success alone; after a failure the link stays, to be corrected or
    // sent again.
    onSuccess: () => setLink(''),
    // The next try is another note-taker, also after one that could not join.
    onSettled: () => setId(crypto.randomUUID()),
    meta: { tellsFailure: true },
  })
  const send = () => {
    const typed = link.trim()
    const address = /^https?:\/\//i.test(typed) ? typed : `https://${typed}`
    const isGood = URL.canParse(address) && address.includes('.')
    setWrong(!isGood)
    if (isGood && !sending.isPending) sending.mutate(address)
  }
  const title = t('bots.send', 'Send the note-taker')
  // The hooks stand above this return because React needs the same hooks in the same order on each
  // render, also when isConnected changes.
  if (!isConnected)
    return (
      <section aria-label={title} className="border-t px-4 py-5 md:px-6">
        <h2 className="text-sm font-semibold">{t('bots.notConnected', 'The note-taker is not connected')}</h2>
        <p className="mt-1 max-w-read text-sm text-muted-foreground">
          {t('bots.untilThen', 'It cannot join meetings elsewhere. Until it can, record in your browser.')}
        </p>
        <MissingSettings settings={missing} />
        <div className="mt-3">
          <Button icon={Mic} onClick={() => void navigate('?record')}>
            {t('bots.inBrowser', 'Record in the browser')}
          </Button>
        </div>
      </section>
    )
  return (
    <div className="border-t px-4 py-5 md:px-6">
      <form action={send} className="flex max-w-form items-end gap-2">
        <div className="min-w-0 flex-1">
          <TextField
            label={title}
            placeholder={t('bots.paste', 'Paste the link of a meeting')}
            inputMode="url"
            autoComplete="off"
            maxLength={2000}
            value={link}
            onChange={(typed) => {
              setLink(typed)
              // The message about the link is local state, while the one about the request belongs
              // to the mutation, so each has to be cleared on its own.
              setWrong(false)
              sending.reset()
            }}
          />
        </div>
        <Button type="submit" icon={Bot} loading={sending.isPending} disabled={!link.trim()}>
          {t('send', 'Send')}
        </Button>
      </form>
      {(isWrong || sending.isError) && (
        <p role="alert" className="mt-1.5 text-xs text-red-text">
          {isWrong ? t('bots.noLink', 'This is not a link to a meeting') : failureText(sending.error)}
        </p>
      )}
    </div>
  )
}
