import { useQuery } from '@tanstack/react-query'
import { Ban, Download, Inbox, Paperclip } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { answersInShort } from '~/modules/support/forms/forms'
import { useRecentSubmissionCount } from '~/modules/support/forms/formsData'
import { submissionsAtOnce, submissionsQuery, type OpenedSubmission } from '~/modules/support/forms/submissionsData'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { Pagination } from '~/shared/ui/Pagination'
import { QueryView } from '~/shared/ui/QueryView'
import { useFormEditor } from './formEditor'
import { useExportAnswers } from './useExportAnswers'
import { MarkedText } from '~/shared/ui/MarkedText'

/** What came in, the newest first. The chosen one stands on the stage. */
export function SubmissionsPanel() {
  const { t, i18n } = useTranslation('forms')
  const { id } = useFormEditor()
  const [page, setPage] = useState(0)
  const [isSpam, setSpam] = useState(false)
  const query = useQuery(submissionsQuery(id, page, isSpam))
  const { data: spam } = useQuery(submissionsQuery(id, 0, true))
  const exported = useExportAnswers()
  const { data: recent } = useRecentSubmissionCount(id)
  return (
    <>
      <div className="flex items-center gap-2 px-4 pb-3">
        <p className="flex-1 text-xs text-muted-foreground">
          <MarkedText
            text={t('recent', '<b>{{number}}</b> in the last 30 days')}
            values={{ number: recent?.toLocaleString(i18n.language) ?? '–' }}
            marks={{ b: <b className="heading tnum me-0.5 text-xl text-foreground" /> }}
          />
        </p>
        {(isSpam || Boolean(spam?.total)) && (
          <Button
            size="sm"
            variant="ghost"
            icon={Ban}
            aria-pressed={isSpam}
            onClick={() => {
              setSpam(!isSpam)
              setPage(0)
            }}
          >
            {t('spam', 'Spam')} {spam?.total.toLocaleString(i18n.language)}
          </Button>
        )}
        {Boolean(query.data?.total) && (
          <IconButton
            icon={Download}
            size="sm"
            label={t('common:exportCsv', 'Export CSV')}
            loading={exported.isPending}
            onClick={() => exported.mutate()}
          />
        )}
      </div>
      <QueryView query={query} size="panel" errorTitle={t('submissionsFailed', 'The answers could not be loaded')}>
        {({ submissions, total }) =>
          submissions.length === 0 ? (
            <EmptyState
              icon={Inbox}
              size="panel"
              title={t('noSubmissions', 'Nothing has come in yet')}
              text={t('noSubmissionsText', 'What people send shows up here')}
            />
          ) : (
            <>
              <ul aria-label={t('submissions', 'Answers')} className="min-h-0 flex-1 overflow-y-auto border-t">
                {submissions.map((submission, place) => (
                  <Row key={submission.id} submission={submission} isFirst={page === 0 && place === 0} />
                ))}
              </ul>
              {total > submissionsAtOnce && (
                <Pagination
                  first={page * submissionsAtOnce}
                  count={submissions.length}
                  total={total}
                  hasMore={(page + 1) * submissionsAtOnce < total}
                  onPage={(step) => setPage(page + step)}
                />
              )}
            </>
          )
        }
      </QueryView>
    </>
  )
}

function Row({ submission, isFirst }: { submission: OpenedSubmission; isFirst: boolean }) {
  const { t, i18n } = useTranslation('forms')
  const [params, setParams] = useSearchParams()
  const { fields } = useObservable(useFormEditor().content)
  const { id, sender_name, sender_email, created_at, attachments, ticket_id } = submission
  const chosen = params.get('submission')
  const isOpen = chosen ? chosen === id : isFirst
  return (
    <li>
      <button
        type="button"
        aria-current={isOpen || undefined}
        onClick={() =>
          setParams(
            (before) => {
              before.set('submission', id)
              return before
            },
            { replace: true },
          )
        }
        className={classes(
          'ring-inset-focus block w-full border-b px-4 py-2 text-start text-sm',
          isOpen ? 'bg-primary-soft' : 'hover:bg-hover',
        )}
      >
        <span className="flex items-center gap-2">
          <span className="min-w-0 flex-1 truncate font-medium">
            {sender_name ?? sender_email ?? t('nameless', 'Without a name')}
          </span>
          {Array.isArray(attachments) && attachments.length > 0 && (
            <Paperclip size={14} aria-label={t('withFiles', 'With files')} className="shrink-0 text-muted-foreground" />
          )}
        </span>
        <span className="block truncate">{answersInShort(submission, fields, i18n.language)}</span>
        <span className="flex gap-2 text-xs text-muted-foreground">
          <Moment value={created_at} />
          {ticket_id && <span>· {t('isTicket', 'Ticket made')}</span>}
        </span>
      </button>
    </li>
  )
}
