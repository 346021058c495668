/*
 * Draws the page on which a campaign mail is written, with audience, sender and editor on one side
 * and a preview on the other. The mail itself belongs to the caller: every field reports a partial
 * change through onChange, and the new mail comes back as a prop. The body is turned into HTML
 * here for the preview, which also gets a few readers of the chosen audience. Saving and sending
 * both pass one check of the reply address before the caller's function runs.
 */
import { useQuery } from '@tanstack/react-query'
import { Send } from 'lucide-react'
import { useMemo, useState, type ReactNode } from 'react'
import { Link } from 'react-router'
import { decodeText } from '~/packages/core/files/decodeText'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showFailure } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { MarkedText } from '~/shared/ui/MarkedText'
import { Page } from '~/shared/ui/Page'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { sendersQuery } from '~/modules/growth/services/sendersQuery'
import { MailPreview } from '~/modules/marketing/campaigns/MailPreview'
import { AudienceField } from './AudienceField'
import type { Composed } from './composed'
import { htmlOf, withFile } from './mailBody'
import { MailEditor } from './MailEditor'
import { readersQuery } from './peopleData'

type Props = {
  title: string
  /** The way back, before the title. */
  path?: ReactNode
  /**
   * The only source of what the fields show; no copy of it is kept here.
   */
  mail: Composed
  /** Where its design is changed. */
  design?: string
  /**
   * A change may name just a few fields, so the owner has to merge it into the mail, not put it in
   * its place.
   */
  onChange: (changes: Partial<Composed>) => void
  /**
   * This and onSend are awaited, so a failure travels on to the button that was clicked.
   */
  onSave: () => Promise<unknown>
  onSend: () => Promise<unknown>
}

/** Where a mail to many is written, beside how one of them will read it. */
export function Composer({ title, path, mail, design, onChange, onSave, onSend }: Props) {
  const { t } = useTranslation('marketing')
  const { data: found = [] } = useQuery(readersQuery(useWorkspaceId(), mail.to))
  // Chosen people are already at hand, and the first eight are enough for the preview. Any other
  // audience needs the query, and has no readers until it answers.
  const readers = mail.to === 'people' ? mail.people.slice(0, 8) : found
  const { body, bodyFormat } = mail
  // Depends on the two body fields alone, so typing a subject or changing the audience does not
  // build the HTML again.
  const html = useMemo(() => htmlOf({ body, bodyFormat }), [body, bodyFormat])
  // Whether the last attempt to save or send failed on the reply address. It holds back the
  // message while somebody is still typing the address for the first time.
  const [isTried, setTried] = useState(false)
  // A blank reply address is allowed, as the field is optional.
  const isWrong = mail.reply_to.trim() !== '' && !isEmail(mail.reply_to)
  // Wraps both buttons, so neither a draft nor a sent mail leaves here with a malformed reply
  // address.
  const checked = (act: () => Promise<unknown>) => async () => {
    // A failed attempt turns the message on. It disappears as soon as the address is right, and
    // returns if it is spoiled again before the next successful attempt.
    setTried(isWrong)
    if (!isWrong) await act()
  }
  // Of the files given to the editor only the first is read. Its content and the cleared design_id
  // go up in one change, so the new body is never shown as belonging to the old design. The link
  // to the design needs both the address and a design_id; otherwise the note says that the mail
  // was designed elsewhere.
  return (
    <Page
      title={title}
      path={path}
      actions={
        <>
          <Button onClick={checked(onSave)} loading={false}>
            {t('saveDraft', 'Save draft')}
          </Button>
          <Button variant="primary" icon={Send} onClick={checked(onSend)} loading={false}>
            {t('send', 'Send…')}
          </Button>
        </>
      }
    >
      <div className="grid max-w-page grid-cols-1 gap-8 pt-2 xl:grid-cols-[minmax(0,26rem)_minmax(0,42.5rem)]">
        <div className="grid grid-cols-1 content-start gap-4">
          <AudienceField value={mail} onChange={onChange} />
          <Sender mail={mail} onChange={onChange} isWrong={isTried && isWrong} />
          <MailEditor
            mail={mail}
            onChange={onChange}
            onFiles={([file]) =>
              void file
                ?.arrayBuffer()
                .then((content) => onChange({ ...withFile(mail, decodeText(content)), design_id: null }))
                .catch((error: unknown) =>
                  showFailure(error, t('common:import.unreadable', 'This file could not be read')),
                )
            }
            designed={
              <p className="text-sm text-muted-foreground">
                {design && mail.design_id ? (
                  <MarkedText
                    text={t(
                      'designedIn',
                      'This email was designed as a newsletter. <a>Open the design</a> to change it.',
                    )}
                    marks={{
                      a: <Link to={design} className="text-primary-text underline" />,
                    }}
                  />
                ) : (
                  t('designedElsewhere', 'This email was designed elsewhere, and is sent as it stands.')
                )}
              </p>
            }
          />
        </div>
        <MailPreview subject={mail.subject} html={html} readers={readers} />
      </div>
    </Page>
  )
}

/** Another address brings its name along, unless somebody typed one. */
function Sender({ mail, onChange, isWrong }: Pick<Props, 'mail' | 'onChange'> & { isWrong: boolean }) {
  const { t } = useTranslation('marketing')
  const { currentWorkspace } = useCurrentWorkspace()
  const { data: senders } = useQuery(sendersQuery(useWorkspaceId()))
  // Undefined until the senders are loaded, which keeps the select disabled. The platform's own
  // address stands last and is a real choice, unlike a from_email of null, which means that nobody
  // has chosen yet.
  const options = senders && [
    ...senders.map(({ email, name }) => ({ value: email, label: email, note: name })),
    { value: '', label: t('platformSender', 'An address of the platform') },
  ]
  // Finds nothing while the senders load, for the platform's address, and for a sender no longer
  // in the list.
  const known = (address: string | null) => senders?.find(({ email }) => email === address)
  /** Until somebody chooses one it is the usual one, which the database fills in. */
  const before = mail.from_email === null ? senders?.[0] : known(mail.from_email)
  // Works on name and reply address separately. If the name still is Anna, as the former sender
  // brought it, choosing Ben's address makes it Ben; a typed Glaze Team stays.
  const choose = (from_email: string) => {
    const next = known(from_email)
    // All fields go up in one change. A spread of false adds nothing, so a field somebody typed is
    // left out and keeps its value. A next sender without a name or reply address empties the
    // field, so nothing of the former one remains.
    onChange({
      from_email,
      ...(['', before?.name].includes(mail.from_name) && { from_name: next?.name ?? '' }),
      ...(['', before?.reply_to].includes(mail.reply_to) && { reply_to: next?.reply_to ?? '' }),
    })
  }
  // Name and reply address of the current sender appear as placeholders only; they are not written
  // into the mail until a choice is made. Without a sender's name the workspace's name is shown,
  // and without a reply address the sender's own.
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <div className="sm:col-span-2">
        <Select
          label={t('from', 'From')}
          disabled={!options}
          options={options ?? []}
          value={mail.from_email ?? before?.email ?? ''}
          onChange={choose}
        />
      </div>
      <TextField
        label={t('senderName', 'Name of the sender')}
        placeholder={before?.name ?? currentWorkspace?.name}
        autoComplete="off"
        value={mail.from_name}
        onChange={(from_name) => onChange({ from_name })}
      />
      <TextField
        label={t('replyTo', 'Replies go to')}
        type="email"
        placeholder={before?.reply_to ?? before?.email}
        problem={isWrong ? t('addressWrong', 'Enter an email address') : undefined}
        value={mail.reply_to}
        onChange={(reply_to) => onChange({ reply_to })}
      />
    </div>
  )
}
