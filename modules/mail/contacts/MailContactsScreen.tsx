import { useQuery } from '@tanstack/react-query'
import { Download, Mail, Plus, Upload, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useMailUserPrefs } from '~/modules/mail/services/useMailUserPrefs'
import { writeMail } from '~/shared/mail/writeMail'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { useRecordList } from '~/shared/records/useRecordList'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { Sheet } from '~/shared/ui/Sheet'
import { Tabs } from '~/shared/ui/Tabs'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { contactsToVcard } from './contactsToVcard'
import { MailContactDetails } from './MailContactDetails'
import { favouritesOnly, groupOf, inGroup, mailContactList, nameOfContact } from './mailContacts'
import { mailContactGroupsQuery, readContacts } from './mailContactsData'
import { MailContactsTable } from './MailContactsTable'
import { SuggestedContacts } from './SuggestedContacts'
import { useMailContactChanges } from './useMailContactChanges'
import { useSuggestedContacts } from './useSuggestedContacts'

const ImportMailContacts = nextPart(() => import('./ImportMailContacts').then((file) => file.ImportMailContacts))
const NewMailContactDialog = nextPart(() => import('./NewMailContactDialog').then((file) => file.NewMailContactDialog))

/** The address book: whom one writes to, with one of them beside the list. */
export function MailContactsScreen() {
  const { t } = useTranslation('addressBook')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const control = useRecordList(mailContactList)
  const [address, setAddress] = useSearchParams()
  const hasSide = useMatchMedia('(min-width: 80rem)')
  const { data: parts } = useQuery(mailContactGroupsQuery(workspaceId, userId))
  const changes = useMailContactChanges()
  const suggested = useSuggestedContacts()
  const { prefs, save } = useMailUserPrefs()
  const [isImporting, setImporting] = useState(false)
  const [isSuggesting, setSuggesting] = useState(false)

  const openId = address.get('contact') ?? undefined
  const close = () =>
    setAddress((now) => {
      now.delete('contact')
      return now
    })
  const groups = parts?.groups ?? []
  const names = groups.map(({ name }) => name)
  const part = control.state.filters.in?.[0]
  const group = groups.find(({ name }) => name === groupOf(part))
  const saveCards = async (ids?: string[]) => {
    const contacts = await readContacts(workspaceId, ids)
    const [first] = contacts
    const name = contacts.length === 1 && first ? nameOfContact(first).replaceAll(/\s+/g, '-') : 'contacts'
    await saveBlobToDevice(new Blob([contactsToVcard(contacts)], { type: 'text/vcard' }), `${name}.vcf`)
  }
  const newContact = <HeaderButton icon={Plus} label={t('new', 'New Contact')} onClick={() => control.openNew()} />
  const suggestions = <SuggestedContacts {...suggested} onAdd={(added) => changes.add.mutateAsync(added)} />
  const details = openId && (
    <MailContactDetails
      key={openId}
      id={openId}
      groups={names}
      changes={changes}
      onExport={saveCards}
      onClose={close}
      isInSheet={!hasSide}
    />
  )
  const often = t('often', 'You write to them often')
  return (
    <Page
      title={t('title', 'Contacts')}
      path={<BackToList href="/intelligence/mail" />}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          {group && (
            <Button icon={Mail} onClick={() => writeMail({ to: group.emails.join(', ') })}>
              {t('writeToGroup', 'Write to group')}
            </Button>
          )}
          {!hasSide && <IconButton icon={UserPlus} label={often} onClick={() => setSuggesting(true)} />}
          <MoreMenu
            entries={[
              { label: t('import.title', 'Import contacts'), icon: Upload, onSelect: () => setImporting(true) },
              { label: t('exportAll', 'Export all as vCard'), icon: Download, onSelect: () => void saveCards() },
              'line',
              {
                label: t('autoAdd', 'Add people I write to'),
                checked: prefs.autoAddContacts,
                onSelect: () => void save({ autoAddContacts: !prefs.autoAddContacts }).catch(() => undefined),
              },
            ]}
          />
          {newContact}
        </>
      }
    >
      <Tabs
        label={t('title', 'Contacts')}
        isPageWide
        value={part ?? ''}
        onChange={(next) => control.setFilter('in', next ? [next] : [])}
        tabs={[
          { value: '', label: t('all', 'All'), count: parts?.all },
          { value: favouritesOnly, label: t('favourites', 'Favorites'), count: parts?.favourites },
          ...groups.map(({ name, emails }) => ({ value: inGroup(name), label: name, count: emails.length })),
        ]}
      />
      <div className="flex min-h-0 flex-1 max-md:flex-none">
        <div className="relative flex min-h-0 min-w-0 flex-1 flex-col">
          <MailContactsTable
            control={control}
            parts={parts}
            openId={openId}
            changes={changes}
            onExport={saveCards}
            onImport={() => setImporting(true)}
            newContact={newContact}
          />
        </div>
        {hasSide && (
          <aside
            aria-label={details ? t('contact', 'Contact') : often}
            className="w-panel shrink-0 overflow-y-auto border-s bg-background px-5 py-4"
          >
            {details || (
              <>
                <h2 className="heading mb-2 text-lg">{often}</h2>
                {suggestions}
              </>
            )}
          </aside>
        )}
      </div>
      {!hasSide && details && (
        <Sheet title={t('contact', 'Contact')} onClose={close}>
          <div className="px-5 py-4">{details}</div>
        </Sheet>
      )}
      {!hasSide && isSuggesting && (
        <Sheet title={often} onClose={() => setSuggesting(false)}>
          <div className="px-5 py-4">{suggestions}</div>
        </Sheet>
      )}
      {control.newWith !== undefined && (
        <NewMailContactDialog groups={names} add={changes.add} onClose={control.closeNew} />
      )}
      {isImporting && <ImportMailContacts onClose={() => setImporting(false)} onImported={changes.refresh} />}
    </Page>
  )
}
