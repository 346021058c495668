/*
 * Collects people from typed addresses and from a CSV file, checks them and sends the invitations.
 * Both sources are merged into one list on every render, and its length decides the path: one
 * person goes through the invite mutation and may get a first password, several go through the
 * bulk run, which shows its progress below the form. Role, groups, note and picture apply to the
 * whole sending, except that a line of the file may name its own role. The rate limits can block
 * sending altogether.
 */
import { refusedWords } from '~/packages/db/backendError'
import { ChevronRight, RefreshCw } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { HeldRole } from '~/app/src/settings/team/roles/HeldRole'
import { RoleAccess } from '~/app/src/settings/team/roles/RoleAccess'
import { useDefaultRole } from '~/app/src/settings/team/roles/useDefaultRole'
import { useRoleChoices } from '~/app/src/settings/team/roles/useRoleChoices'
import { useRoleHelp } from '~/app/src/settings/team/roles/useRoleHelp'
import { roleColumns } from '~/packages/core/rights/heldRole'
import { needsGroups } from '~/packages/core/rights/roles'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { FileDrop } from '~/shared/ui/FileDrop'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { AddressField } from './AddressField'
import { FileInvitees } from '~/shared/people/inviting/FileInvitees'
import { FirstPassword } from './FirstPassword'
import { generateInitialPassword } from './initialPassword'
import type { BannerState } from './InviteBanner'
import { mapMemberCsvRows, type InviteeColumn, type MemberTable } from '~/shared/people/inviting/invitees'
import { InviteGroups } from './InviteGroups'
import { InviteRun } from '~/shared/people/inviting/InviteRun'
import { PictureField } from './PictureField'
import { useBulkInvites } from './useBulkInvites'
import { useInvitations } from './useInvitations'
import { useInviteRateLimits } from './useInviteRateLimits'

/**
 * The message about a short password names this number in its own words, so change both together.
 */
const shortestPassword = 8

/** Invites people by their addresses, typed or from a file. Who could not be invited stays in the form. */
export function InviteForm() {
  const { t } = useTranslation('ui-settings')
  const { invite } = useInvitations()
  const bulk = useBulkInvites()
  const { canInvite, hourlyRemaining, dailyRemaining } = useInviteRateLimits()
  const defaultRole = useDefaultRole()
  // The table stays as it was read, so columns can be assigned anew without reading the file
  // again. The set holds the numbers of lines that were removed by hand or already sent.
  const [file, setFile] = useState<{ id: string; table: MemberTable; columns: InviteeColumn[]; without: Set<number> }>()
  const [fileProblem, setFileProblem] = useState<string>()
  const [chosenRole, setRole] = useState<string>()
  const [bannerState, setBannerState] = useState<BannerState>('loading')
  // Set after a single invitation with a password, and the only source of the panel that shows it;
  // Done clears it.
  const [told, setTold] = useState<{ email: string; password: string }>()

  // Nothing is copied from the default, so the field follows a default that loads late until
  // somebody chooses.
  const role = chosenRole ?? defaultRole
  // Maps the rows again whenever the columns or the removed lines change, as both live in the file
  // state. That is why updates must make a new object and a new set.
  const listed = useMemo(
    () => (file ? mapMemberCsvRows(file.table, file.columns).filter(({ line }) => !file.without.has(line)) : []),
    [file],
  )
  // Separators at the end are no unfinished address: "anna, ;" leaves "anna", and a lone comma
  // leaves nothing, so it doesn't block sending.
  const unfinishedIn = (text: string) => text.replace(/[\s,;]+$/, '').trim()
  const { values, change, field, check, reset } = useForm(
    { emails: [] as string[], text: '', groupIds: [] as string[], message: '', banner: '', password: '' },
    (typed) => {
      // Unfinished text is reported first, even if other addresses are complete. Otherwise at
      // least one typed address or one faultless line is needed; without a file the list is empty,
      // and every() is true for it.
      const email = unfinishedIn(typed.text)
      return {
        emails: email
          ? t('team.invite.incomplete', '{{email}} is not a complete address', { email })
          : typed.emails.length === 0 &&
            listed.every(({ fault }) => fault) &&
            t('team.invite.missing', 'Enter at least one address'),
        password:
          typed.password !== '' &&
          typed.password.length < shortestPassword &&
          t('team.invite.passwordShort', 'Use at least 8 characters'),
        groupIds:
          typed.groupIds.length === 0 &&
          [roleColumns(role).role, ...listed.map((one) => one.role)].some(needsGroups) &&
          t('team.invite.needsGroups', 'This role holds within groups. Choose at least one'),
      }
    },
  )
  const { emails, groupIds, message, banner, password } = values
  // Typed addresses come first and win over the file. With a and b typed, and b, c and a faulty d
  // in the file, the result is a, b and c, where b gets the role chosen in the form. A line's own
  // role is used if it has one, otherwise the chosen one.
  const people = [
    ...emails.map((email) => ({ email, ...roleColumns(role) })),
    ...listed
      .filter(({ email, fault }) => !fault && !emails.includes(email))
      .map(({ email, name, role: told }) => ({ email, name, ...(told ? { role: told } : roleColumns(role)) })),
  ]
  const { allowed, reason } = canInvite()
  // The tighter limit counts: with 20 left this hour and 5 today, only 5 can go out. This number
  // merely feeds the hint beside the button and doesn't shorten the list.
  const left = Math.min(hourlyRemaining, dailyRemaining)
  // Counted after merging, so one address that is both typed and in the file is still one person.
  const isForOne = people.length === 1

  const takeFile = async (chosen: File | undefined) => {
    if (!chosen) return
    const usual = t('team.invite.unreadFile', 'Failed to parse CSV file')
    // The parser is loaded only when a file is chosen. The catch covers both a failed load and a
    // failed read, and turns either into words to show.
    const table = await import('~/shared/people/inviting/memberTable')
      .then(({ parseMemberCsv }) => parseMemberCsv(chosen))
      .catch((error: unknown) => refusedWords(error, usual))
    // A string is the problem itself. Returning here leaves a file that was read earlier in place.
    if (typeof table === 'string') return setFileProblem(table)
    // No table means an empty file; with a table, an earlier complaint is cleared.
    setFileProblem(table ? undefined : t('team.invite.emptyFile', 'CSV file is empty'))
    // The new id is the key of the list below, so a second file starts it afresh instead of
    // inheriting its state. No line of the new file is hidden yet.
    if (table) setFile({ id: crypto.randomUUID(), table, columns: table.columns, without: new Set() })
  }

  // A picture that failed to load is left out, and so is an empty address. One that is still
  // loading is sent.
  const words = { group_ids: groupIds, message, banner_url: banner && bannerState !== 'error' ? banner : null }
  const send = () => {
    // The address field calls this on Enter without going through the button, so the limit is
    // tested here too. Once the check passes, there is at least one person to invite.
    if (!check() || !allowed) return
    const clear = () => {
      reset('groupIds', 'message', 'banner')
      // Faulty lines stay, to be mended where they come from.
      const sent = listed.filter(({ fault }) => !fault).map(({ line }) => line)
      // Of 5 lines with 2 faulty, the 3 good ones are hidden and the file stays with 2. If no line
      // is faulty, the file goes away entirely.
      setFile(
        file && sent.length < listed.length ? { ...file, without: new Set([...file.without, ...sent]) } : undefined,
      )
    }
    if (!isForOne) {
      // The form is tidied before the sending starts. That loses nothing: people and words were
      // computed in this render and keep their values in spite of the reset.
      clear()
      // No password goes along, as a first password is meant for one person only. The run reports
      // its own progress, so nothing waits for it here.
      void bulk.send({ people, ...words })
      return
    }
    // An empty field becomes undefined, so the request carries no password instead of an empty
    // one.
    const firstPassword = password || undefined
    invite.mutate(
      { people, ...words, password: firstPassword },
      {
        onSuccess: ({ invitations: [invited], kept }) => {
          // Somebody was kept back, so the form keeps all that was entered for another try.
          if (kept.length > 0) return
          clear()
          // Shows the value that was sent, not the field, which may have been changed while the
          // request ran. Without a password there is nothing to tell.
          if (invited && firstPassword) setTold({ email: invited.email, password: firstPassword })
          change({ message: '', banner: '' })
        },
      },
    )
  }

  return (
    <form action={send} className="grid grid-cols-1 gap-4">
      <AddressField
        label={t('team.invite.emails', 'Email addresses')}
        help={t('team.invite.help', 'Press Enter or a comma after each address')}
        emails={emails}
        onEmails={(next) => change({ emails: next })}
        text={values.text}
        onText={(text) => change({ text })}
        onSubmit={send}
        problem={field('emails').problem}
      />
      <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
        <div className="grid content-start gap-2">
          <Select
            label={t('team.invite.role', 'Role')}
            options={useRoleChoices()}
            value={role}
            onChange={setRole}
            help={useRoleHelp(role)}
          />
          <RoleAccess role={role} />
        </div>
        <InviteGroups {...field('groupIds')} />
      </div>
      <Textarea
        {...field('message')}
        label={t('team.invite.note', 'Note')}
        placeholder={t('team.invite.notePlaceholder', 'Appears in the email and on the page that it opens')}
        maxLength={2000}
        rows={2}
      />
      <details className="group/more">
        <summary className="flex cursor-default list-none items-center gap-1.5 rounded-sm text-sm font-medium text-muted-foreground hover:text-foreground [&::-webkit-details-marker]:hidden">
          <ChevronRight size={14} className="group-open/more:fold-open" aria-hidden />
          {t('team.invite.more', 'Image and first password')}
        </summary>
        <div className="grid grid-cols-1 gap-4 pt-4">
          <PictureField {...field('banner')} onState={setBannerState} />
          <div className="flex items-start gap-2">
            <TextField
              {...field('password', 'at once')}
              label={t('team.invite.password', 'First password')}
              help={
                people.length > 1
                  ? t('team.invite.passwordOne', 'Only when you invite one person')
                  : t('team.invite.passwordHelp', 'Shown to you once, never mailed')
              }
              spellCheck={false}
              disabled={people.length > 1}
            />
            <span className="pt-6.5">
              <IconButton
                icon={RefreshCw}
                label={t('team.invite.generate', 'Generate a password')}
                disabled={people.length > 1}
                onClick={() => change({ password: generateInitialPassword() })}
              />
            </span>
          </div>
        </div>
      </details>
      <FileDrop
        label={t('team.invite.file', 'People from a CSV file')}
        help={t('team.invite.fileHelp', 'One person per line, with address, name and role')}
        accept=".csv,.txt,text/csv"
        problem={fileProblem}
        onFiles={([file]) => void takeFile(file)}
      />
      {file && (
        <FileInvitees
          key={file.id}
          people={listed}
          otherRole={<HeldRole held={roleColumns(role)} />}
          columns={file.columns}
          isKnown={file.table.isKnown}
          onColumns={(columns) => setFile({ ...file, columns })}
          onRemove={(line) => setFile({ ...file, without: new Set([...file.without, line]) })}
        />
      )}
      {bulk.run && (
        <InviteRun
          run={bulk.run}
          onAgain={(again) => void bulk.send({ people: again, ...words })}
          onClose={bulk.close}
        />
      )}
      {told && <FirstPassword {...told} onDone={() => setTold(undefined)} />}
      {!allowed && (
        <p role="alert" className="rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
          {reason}
        </p>
      )}
      <div className="flex flex-wrap items-center gap-3">
        <Button
          type="submit"
          variant="primary"
          loading={invite.isPending || bulk.run?.status === 'sending'}
          disabled={!allowed}
        >
          {people.length > 1
            ? t('team.invite.sendMany', 'Send {{count}} invitations', { count: people.length })
            : t('team.invite.send', 'Send invitation')}
        </Button>
        {allowed && people.length > left && (
          <span className="text-xs text-muted-foreground">
            {t('team.invite.left', 'Only {{count}} can go out now. The others stay here.', { count: left })}
          </span>
        )}
      </div>
    </form>
  )
}
