import { useQuery } from '@tanstack/react-query'
import { ChevronDown, Pencil, Search, Trash2 } from 'lucide-react'
import { useContext, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { promptPart } from '~/packages/core/boot/promptPart'
import { writeMail } from '~/shared/mail/writeMail'
import { useSettledText } from '~/shared/records/useSettledText'
import { openCommandPalette } from '~/shared/shell/openCommandPalette'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { PageStart } from '~/shared/ui/pageStart'
import { SearchField } from '~/shared/ui/SearchField'
import { Tabs } from '~/shared/ui/Tabs'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { mailCountsQuery } from './mailData'
import type { MailActions } from './useMailActions'
import type { MailPlace } from './useMailPlace'

const FoldersSheet = promptPart(() => import('./FoldersSheet').then((file) => file.FoldersSheet))

type Props = {
  place: MailPlace
  mailboxId: string
  title: string
  /** Of the list that is open, also below a search. */
  listName: string
  actions: MailActions
}

/** The name of the list, the search, and the tabs of the inbox. */
export function MailListHeader({ place, mailboxId, title, listName, actions }: Props) {
  const { t } = useTranslation('comms')
  const isMobile = useIsMobile()
  const pageStart = useContext(PageStart)
  const { view, query, isWithin, go } = place
  const [isChoosing, setChoosing] = useState(false)
  const [isSearching, setSearching] = useState(false)
  const { data: counts } = useQuery(mailCountsQuery(mailboxId))
  const search = useSettledText(query, (text) => go({ q: text.trim() || undefined }, true))
  const askToEmpty = async () => {
    const isMeant = await askToConfirm({
      title: view === 'spam' ? t('emptySpam', 'Delete all spam?') : t('emptyBin', 'Empty trash?'),
      text: t('emptyText', 'These messages cannot be brought back.'),
      action: t('emptyAction', 'Delete all'),
    })
    if (isMeant) actions.purge({ folder: view })
  }
  const hasMenu = isMobile || Boolean(pageStart)
  const field = (
    <SearchField
      label={t('placeholders.searchEmails', 'Search emails...')}
      size="sm"
      autoFocus={isSearching}
      value={search.value}
      onChange={search.onChange}
      onKeyDown={({ key, currentTarget }) => {
        if (key !== 'Escape' || search.value) return
        currentTarget.blur()
        go({ message: undefined }, true)
      }}
    />
  )
  return (
    <>
      <header className="flex h-14 shrink-0 items-center gap-2 ps-4 pe-3">
        {pageStart}
        {hasMenu ? (
          <h1 className="heading max-w-3/5 shrink-0 text-xl">
            <button
              type="button"
              aria-haspopup="dialog"
              onClick={() => setChoosing(true)}
              className="touch-target relative flex max-w-full min-w-0 items-center gap-1"
            >
              <span className="truncate">{title}</span>
              <ChevronDown size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
            </button>
          </h1>
        ) : (
          <h1 className="heading max-w-3/5 shrink-0 truncate text-xl text-nowrap!">{title}</h1>
        )}
        <span className="flex-1" />
        {(view === 'trash' || view === 'spam') && !query && (
          <IconButton
            icon={Trash2}
            size="sm"
            label={t('emptyAction', 'Delete all')}
            onClick={() => void askToEmpty()}
          />
        )}
        {!isMobile && pageStart && (
          <IconButton
            icon={Pencil}
            label={t('newMessage', 'New message')}
            shortcut="C"
            onClick={() => writeMail({ mailboxId })}
          />
        )}
        <span className="w-44 min-w-0 max-md:hidden">{field}</span>
        {isMobile && (
          <>
            <IconButton
              icon={Search}
              label={t('keys.search', 'Search')}
              aria-pressed={isSearching}
              onClick={() => setSearching(!isSearching)}
            />
            <Button variant="primary" icon={Pencil} onClick={() => writeMail({ mailboxId })}>
              {t('newMessage', 'New message')}
            </Button>
          </>
        )}
      </header>
      {isMobile && (isSearching || query) && <div className="px-4 pb-2">{field}</div>}
      {query ? (
        <p className="flex shrink-0 items-center gap-2 border-b px-4 pb-2 text-xs text-muted-foreground">
          <span className="min-w-0 flex-1 truncate">{isWithin ? listName : t('inAllMail', 'In all email')}</span>
          {view !== 'trash' && view !== 'spam' && (
            <Button
              size="xs"
              variant="ghost"
              onClick={() => go({ within: isWithin ? undefined : '1', message: undefined }, true)}
            >
              {isWithin ? t('searchAllMail', 'Search all email') : t('onlyThisFolder', 'Only this folder')}
            </Button>
          )}
          <Button size="xs" variant="ghost" icon={Search} onClick={() => openCommandPalette(query)}>
            {t('searchEverywhere', 'Search everywhere')}
          </Button>
        </p>
      ) : (
        (view === 'inbox' || view === 'other') && (
          <div className="shrink-0 border-b px-4 [&>*]:-mb-px">
            <Tabs
              label={t('mail.inbox', 'Inbox')}
              value={view}
              onChange={(next) => go({ view: next === 'inbox' ? undefined : next, message: undefined }, true)}
              tabs={[
                { value: 'inbox', label: t('focused', 'Focused'), count: counts?.inbox || undefined },
                { value: 'other', label: t('other', 'Other'), count: counts?.other || undefined },
              ]}
            />
          </div>
        )
      )}
      {!query && view !== 'inbox' && view !== 'other' && <div className="shrink-0 border-b" />}
      {isChoosing && <FoldersSheet onClose={() => setChoosing(false)} />}
    </>
  )
}
