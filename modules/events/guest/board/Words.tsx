import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { rememberGuest, useGuest } from '~/modules/events/services/guest'
import type { EventBoard, EventWords } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { showToast } from '~/shared/ui/showToast'
import { Tag } from '~/shared/ui/Tag'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { promptPart } from '~/packages/core/boot/promptPart'
import { asksForAddress, useIsKnown } from '~/modules/events/guest/adding/useIsKnown'
import { addEntry } from '~/modules/events/guest/openedEvent'
import { useInfiniteList } from '~/modules/events/guest/useInfiniteList'

const WhoAddsSheet = promptPart(() =>
  import('~/modules/events/guest/adding/WhoAddsSheet').then((file) => file.WhoAddsSheet),
)

type Props = {
  access: LinkAccess
  board: EventBoard
  kind: 'guestbook' | 'question' | 'testimonial'
  words: EventWords[]
  isOpen: boolean
}

/** What guests wrote, the newest first, and the field in which they do. */
export function Words({ access, board, kind, words, isOpen }: Props) {
  const { t } = useTranslation('social')
  const { visibleItems, hasMore, isLoadingMore, sentinelRef } = useInfiniteList(words)
  return (
    <div className="grid gap-4">
      {isOpen && <WordsField access={access} board={board} kind={kind} />}
      <ul className="grid gap-4">
        {visibleItems.map(({ id, text, author_name, created_at, is_answered }) => (
          <li key={id} className="flex gap-3">
            <Avatar name={author_name || t('aGuest', 'A guest')} />
            <div className="min-w-0 flex-1">
              <p className="flex items-baseline gap-2">
                <span className="min-w-0 flex-1 truncate text-sm font-semibold">
                  {author_name || t('aGuest', 'A guest')}
                </span>
                {is_answered && <Tag>{t('answered', 'Answered')}</Tag>}
                <span className="tnum text-xs text-subtle-foreground">
                  <Moment value={created_at} />
                </span>
              </p>
              <p className="text-base wrap-anywhere whitespace-pre-line">{text}</p>
            </div>
          </li>
        ))}
      </ul>
      {hasMore && (
        <div ref={sentinelRef} className="h-5 text-center text-xs text-subtle-foreground">
          {isLoadingMore && t('more', 'More…')}
        </div>
      )}
    </div>
  )
}

function WordsField({ access, board, kind }: Pick<Props, 'access' | 'board' | 'kind'>) {
  const { t } = useTranslation('social')
  const guest = useGuest()
  const [text, setText] = useState('')
  const [name, setName] = useState(guest.name)
  const [id, setId] = useState(() => crypto.randomUUID())
  const wantsAddress = asksForAddress(board)
  const isKnown = useIsKnown(board)
  const [isAsked, setAsked] = useState(false)
  const hints = {
    guestbook: t('writeWords', 'Write a few words'),
    question: t('askQuestion', 'Ask a question'),
    testimonial: t('sayWhatYouThink', 'What would you tell others about us?'),
  }
  const send = useMutation({
    mutationFn: (author: string) => addEntry(access, id, { kind, text, name: author }),
    onSuccess: ({ is_waiting }, author) => {
      if (author) rememberGuest({ name: author })
      setText('')
      setId(crypto.randomUUID())
      if (is_waiting) showToast({ title: t('hostLooksFirst', 'The host looks at it first') })
    },
    meta: { failureTitle: t('notTold', 'That could not be sent') },
  })
  // What they said at another page of this event counts here, too.
  const author = (wantsAddress ? guest.name : name || guest.name).trim()
  return (
    <form
      action={() => {
        if (!text.trim()) return
        if (wantsAddress && !isKnown) setAsked(true)
        else send.mutate(author)
      }}
      className="grid gap-2"
    >
      <Textarea
        hideLabel
        rows={1}
        label={hints[kind]}
        placeholder={hints[kind]}
        maxLength={1000}
        value={text}
        onChange={setText}
      />
      {text && (
        <div className="flex items-end gap-2">
          <div className="min-w-0 flex-1">
            {!guest.name && !wantsAddress && (
              <TextField
                hideLabel
                label={t('yourName', 'Your name')}
                placeholder={t('yourName', 'Your name')}
                maxLength={80}
                autoComplete="name"
                value={name}
                onChange={setName}
              />
            )}
          </div>
          <Button type="submit" variant="primary" loading={send.isPending}>
            {t('send', 'Send')}
          </Button>
        </div>
      )}
      {kind === 'testimonial' && (
        <p className="text-xs text-muted-foreground">{t('mayBeShown', 'The host may show your words to others.')}</p>
      )}
      {isAsked && (
        <WhoAddsSheet
          access={access}
          board={board}
          onClose={() => setAsked(false)}
          onTold={(told) => {
            setAsked(false)
            send.mutate(told)
          }}
        />
      )}
    </form>
  )
}
