/*
 * Sums up the state of the company's mail: three figures on top, then a section for each kind of
 * trouble, then storage. Two queries feed it, the overview with mailboxes, undelivered and unread
 * mail, and the domains. The figures stand outside the QueryView, so they are there while the
 * overview loads or after it fails, with undefined for what is not known. Sections without entries
 * are left out, and storage appears once there is a mailbox.
 */
import { useQuery } from '@tanstack/react-query'
import { MailCheck } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { mailDomainsQuery } from '~/modules/mail/services/mailDomains'
import { megabyte } from '~/packages/core/files/megabyte'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { TextLink } from '~/shared/ui/TextLink'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { AdminPage } from './AdminPage'
import { addressOfPage, type AdminPageId } from './adminPages'
import { overviewQuery } from './mailAdminData'
import { StoredMail } from './StoredMail'

/**
 * Null counts as 0, so a mailbox without a limit adds nothing to the sum of limits. The type
 * parameter ties the field name to a numeric column of the rows.
 */
const sumOf = <Field extends string>(rows: Record<Field, number | null>[], field: Field) =>
  rows.reduce((sum, row) => sum + (row[field] ?? 0), 0)

/** What somebody who runs the company's mail has to know first: what needs mending, and where room runs out. */
export function OverviewPage() {
  const { t, i18n } = useTranslation('mailAdmin')
  const workspaceId = useWorkspaceId()
  const overview = useQuery(overviewQuery(workspaceId))
  // No default here, unlike in the dialogs: undefined has to stay apart from an empty list, so
  // that the figure can tell "not loaded" from 0.
  const { data: domains } = useQuery(mailDomainsQuery(workspaceId))
  // Feeds the figure and the list of fullest mailboxes below. That list takes a mailbox with a
  // limit once more than half is used: at 1000 MB, 500 MB is not enough and 501 MB is. It sorts by
  // used bytes over limit, so 90 of 100 MB comes before 600 of 1000 MB, and keeps the first eight.
  // The filter has to run before the sort, which divides by the limit and asserts that it is
  // there.
  const mailboxes = overview.data?.mailboxes
  // Whatever is not 'verified' counts, so a domain still waiting for its records is listed too;
  // the section below shows just 'failed' in red, as a wrong record, and the others as missing
  // ones.
  const broken = domains?.filter(({ status }) => status !== 'verified') ?? []
  // Passes undefined through instead of writing 0, so a figure that has not loaded does not read
  // as good news.
  const write = (value: number | undefined) => value?.toLocaleString(i18n.language)
  // Adds up the messages, not the addresses: two addresses with 3 and 4 failures give 7. If the
  // overview is missing, the optional chain skips the whole reduce and gives undefined.
  const failed = overview.data?.undelivered.reduce((sum, { number }) => sum + number, 0)
  // Of the others there is nothing to say but how much room is left.
  const full = (mailboxes ?? [])
    .filter(({ used_bytes, quota_mb }) => quota_mb && used_bytes > (quota_mb * megabyte) / 2)
    .toSorted((a, b) => b.used_bytes / b.quota_mb! - a.used_bytes / a.quota_mb!)
    .slice(0, 8)
  // One line for all mailboxes together, shown when none is past half of its limit. Limits of 500,
  // 500 and 1000 MB give a total of 2000 MB to compare with; if one of the three has no limit,
  // just the used amount is written. The caller makes sure that the list is not empty, for which
  // every() would be true.
  const room = (all: NonNullable<typeof mailboxes>) => {
    const size = (bytes: number) => writeBytes(bytes, i18n.language)
    // Used room is stored in bytes and the limit in megabytes, so the limit is multiplied to bring
    // both to bytes before they are written.
    const [used, quota] = [sumOf(all, 'used_bytes'), sumOf(all, 'quota_mb') * megabyte]
    // Of those without a limit nobody can say how much room is left.
    return all.every(({ quota_mb }) => quota_mb)
      ? t('overview.room', {
          defaultValue_one: '{{count}} mailbox, {{used}} of {{all}}',
          defaultValue_other: '{{count}} mailboxes, {{used}} of {{all}}',
          count: all.length,
          used: size(used),
          all: size(quota),
        })
      : t('overview.used', {
          defaultValue_one: '{{count}} mailbox, {{used}}',
          defaultValue_other: '{{count}} mailboxes, {{used}}',
          count: all.length,
          used: size(used),
        })
  }
  return (
    <AdminPage id="" ground="sheet">
      <FigureStrip
        figures={[
          { label: t('overview.mailboxes', 'Mailboxes'), value: write(mailboxes?.length) },
          { label: t('overview.domains', 'Domains to fix'), value: write(domains && broken.length) },
          { label: t('overview.undelivered', 'Not delivered'), value: write(failed) },
        ]}
      />
      <QueryView query={overview} errorTitle={t('overview.failed', 'The overview could not be loaded')}>
        {({ mailboxes: all, undelivered, unread }) => (
          <div className="grid max-w-form gap-8 pt-4">
            {broken.length + undelivered.length + unread.length === 0 && (
              <p className="flex items-center gap-2 text-sm text-muted-foreground">
                <MailCheck size={16} aria-hidden className="text-green-text" />
                {t('overview.good', 'Nothing needs fixing')}
              </p>
            )}
            {broken.length > 0 && (
              <Part title={t('overview.domains', 'Domains to fix')} page="domains">
                {broken.map(({ id, domain, status }) => (
                  <li key={id} className="flex justify-between gap-4 py-2">
                    <Link
                      to={addressOfPage('domains')}
                      className="touch-target relative min-w-0 wrap-anywhere hover:underline"
                    >
                      {domain}
                    </Link>
                    <span className={status === 'failed' ? 'text-red-text' : 'text-muted-foreground'}>
                      {status === 'failed'
                        ? t('overview.wrongRecords', 'A record is wrong')
                        : t('overview.noRecords', 'Records are missing')}
                    </span>
                  </li>
                ))}
              </Part>
            )}
            {unread.length > 0 && (
              <Part title={t('overview.unread', 'Email that nobody reads')} page="aliases">
                <li className="py-2 text-muted-foreground">
                  {t(
                    'overview.unreadText',
                    'Their people have left. Add each address to the mailbox of somebody else.',
                  )}
                </li>
                {unread.map(({ email_address }) => (
                  <li key={email_address} className="py-2 wrap-anywhere">
                    {email_address}
                  </li>
                ))}
              </Part>
            )}
            {undelivered.length > 0 && (
              <Part title={t('overview.undeliveredTitle', 'Email that could not be delivered')}>
                {undelivered.map(({ email_address, number, latest, reason }) => (
                  <li key={email_address} className="py-2">
                    <p className="flex justify-between gap-4">
                      <span className="min-w-0 wrap-anywhere">{email_address}</span>
                      <span className="tnum shrink-0 text-muted-foreground">
                        {write(number)} · <Moment value={latest} />
                      </span>
                    </p>
                    {reason && <p className="mt-0.5 text-xs wrap-anywhere text-muted-foreground">{reason}</p>}
                  </li>
                ))}
              </Part>
            )}
            {all.length > 0 && (
              <Part title={t('overview.storage', 'Storage')} page="accounts">
                {full.length === 0 && <li className="py-2 text-muted-foreground">{room(all)}</li>}
                {full.map((mailbox) => (
                  <li key={mailbox.id} className="grid gap-1.5 border-0 py-2">
                    <span className="wrap-anywhere">{mailbox.email_address}</span>
                    <StoredMail mailbox={mailbox} />
                  </li>
                ))}
              </Part>
            )}
          </div>
        )}
      </QueryView>
    </AdminPage>
  )
}

/**
 * Frames one section with a heading and a list, so its children have to be li elements. The link
 * to the full page appears when a page is given; undelivered mail passes none, and an empty id,
 * that of the overview itself, would give no link either.
 */
function Part({ title, page, children }: { title: string; page?: AdminPageId; children: ReactNode }) {
  const { t } = useTranslation('mailAdmin')
  return (
    <section>
      <div className="flex items-baseline justify-between gap-4">
        <h2 className="heading text-lg">{title}</h2>
        {page && (
          <TextLink size="sm" to={addressOfPage(page)}>
            {t('overview.all', 'Show all')}
          </TextLink>
        )}
      </div>
      <ul className="mt-2 divide-y text-sm">{children}</ul>
    </section>
  )
}
