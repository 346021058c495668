import { useQuery } from '@tanstack/react-query'
import { ClipboardList, CopyPlus, ExternalLink, Link as LinkIcon, Plus } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { States } from '~/shared/records/states'
import { useTrashEntry } from '~/shared/records/useTrashEntry'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Moment } from '~/shared/ui/Moment'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { CircleCheck, PencilLine, Unlink } from 'lucide-react'
import { formAddress, formStateOf, publicFormAddress, type FormState } from './forms'
import { formsQuery, useFormChanges, type ListedForm } from './formsData'
import { firstForm } from '~/packages/core/forms/firstForm'

const formStates: States<FormState> = {
  draft: { label: text('forms:state.draft', 'Draft'), icon: PencilLine, tone: 'neutral' },
  published: { label: text('forms:state.published', 'Published'), icon: CircleCheck, tone: 'green' },
  closed: { label: text('forms:state.closed', 'Taken down'), icon: Unlink, tone: 'neutral' },
}

/** The forms that people outside fill in, and how much comes in by each. */
export function FormsScreen() {
  const { t, i18n } = useTranslation('forms')
  const navigate = useNavigate()
  const canEdit = useModuleAccess().canAccess('support', 'contribute')
  const query = useQuery(formsQuery(useWorkspaceId()))
  const { createForm } = useFormChanges()
  const trash = useTrashEntry('form')
  const create = () =>
    createForm.mutate(firstForm(t), { onSuccess: ({ id }) => void navigate(`${formAddress(id)}?tab=fields`) })
  const add = canEdit && (
    <Button variant="primary" icon={Plus} loading={createForm.isPending} onClick={create}>
      {t('new', 'New Form')}
    </Button>
  )
  const sum = (count: (form: ListedForm) => number) =>
    query.data?.reduce((all, form) => all + count(form), 0).toLocaleString(i18n.language)
  return (
    <Page
      title={t('title', 'Forms')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          {canEdit && <MoreMenu entries={[trash]} />}
          {add}
        </>
      }
    >
      {query.data?.length !== 0 && (
        <FigureStrip
          figures={[
            {
              label: t('figures.published', 'Published'),
              value: sum((form) => Number(formStateOf(form) === 'published')),
            },
            { label: t('figures.recent', 'Answers in 30 days'), value: sum(({ recent }) => recent) },
            { label: t('figures.all', 'Answers in all'), value: sum(({ total }) => total) },
          ]}
        />
      )}
      <div className="scroll-region border-t">
        <QueryView
          query={query}
          errorTitle={t('failed', 'The forms could not be loaded')}
          empty={
            <EmptyState
              icon={ClipboardList}
              title={t('empty', 'No forms yet')}
              text={t('emptyText', 'Ask for what you need to know, and put the form on your website')}
              actions={add}
            />
          }
        >
          {(forms) => (
            <ul aria-label={t('title', 'Forms')} className="divide-y border-b">
              {forms.map((form) => (
                <FormRow key={form.id} form={form} canEdit={canEdit} />
              ))}
            </ul>
          )}
        </QueryView>
      </div>
    </Page>
  )
}

function FormRow({ form, canEdit }: { form: ListedForm; canEdit: boolean }) {
  const { t } = useTranslation('forms')
  const navigate = useNavigate()
  const { duplicateForm } = useFormChanges()
  const { id, name, slug, total, recent, latest_at } = form
  const state = formStateOf(form)
  const { label, tone } = formStates[state]
  const isOpen = state === 'published'
  const copy = async () => {
    if (await copyTextToClipboard(publicFormAddress(slug))) showToast({ title: t('linkCopied', 'Link copied') })
  }
  return (
    <li className="relative flex items-center gap-4 py-3 ps-4 pe-3 text-sm hover:bg-hover md:ps-6 md:pe-5">
      <div className="min-w-0 flex-1">
        <Link to={formAddress(id)} className="ring-inset-focus block truncate font-medium after:absolute after:inset-0">
          {name}
        </Link>
        <p className="mt-0.5 truncate text-xs text-muted-foreground">
          {latest_at ? (
            <>
              {t('latest', 'Last answer')} <Moment value={latest_at} />
            </>
          ) : (
            t('noSubmissions', 'Nothing has come in yet')
          )}
        </p>
      </div>
      <span className="tnum w-36 text-end text-muted-foreground max-md:hidden">
        {t('recentCount', '{{count}} in 30 days', { count: recent })}
      </span>
      <span className="tnum w-24 text-end text-muted-foreground max-lg:hidden">
        {t('totalCount', '{{count}} in all', { count: total })}
      </span>
      <span className="flex w-24 justify-end">
        <StatusBadge status={state} label={t(label.key, label.english)} variant={tone} />
      </span>
      <span className="relative">
        <MoreMenu
          name={name}
          entries={[
            isOpen && { label: t('open', 'Open the form'), icon: ExternalLink, href: publicFormAddress(slug) },
            isOpen && { label: t('copyLink', 'Copy link'), icon: LinkIcon, onSelect: () => void copy() },
            canEdit && {
              label: t('duplicate', 'Duplicate'),
              icon: CopyPlus,
              onSelect: () => duplicateForm.mutate(form, { onSuccess: (made) => void navigate(formAddress(made.id)) }),
            },
          ]}
        />
      </span>
    </li>
  )
}
