/*
 * Shows the forms of the workspace with their state and the number of answers, and offers ways to
 * create, open, share and duplicate them. One query feeds both the figures at the top and the
 * table, so the sums cover the same rows that are listed. Creating and duplicating go through the
 * mutations of useFormChanges and, on success, lead to the new form. The right to contribute to
 * support decides whether the entries for editing appear at all.
 */
import { useQuery } from '@tanstack/react-query'
import { ClipboardList, CopyPlus, ExternalLink, Link as LinkIcon, Plus } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProfile } from '~/packages/core/people/useProfile'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { StateBadge, type States } from '~/shared/records/states'
import { useTrashEntry } from '~/shared/records/useTrashEntry'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { Moment } from '~/shared/ui/Moment'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { CircleCheck, PencilLine, Unlink } from 'lucide-react'
import { formAddress, formStateOf, publicFormAddress, type FormState } from './forms'
import { formsQuery, useFormChanges, type ListedForm } from './formsData'
import { firstForm } from '~/packages/core/forms/firstForm'

/**
 * One look for each state that formStateOf can return; the type asks for an entry here when a
 * state is added.
 */
const formStates: States<FormState> = {
  draft: { label: text('forms:state.draft', 'Draft'), icon: PencilLine, tone: 'neutral' },
  published: { label: text('forms:state.published', 'Published'), icon: CircleCheck, tone: 'green' },
  closed: { label: text('forms:state.closed', 'Taken down'), icon: Unlink, tone: 'neutral' },
}

/** The forms that people outside fill in, and how much comes in by each. */
export function FormsScreen() {
  const { t, i18n } = useTranslation('forms')
  const navigate = useNavigate()
  // Decides only what is offered on this screen: the trash menu, the button for a new form, and
  // editing and duplicating in the row menus.
  const canEdit = useModuleAccess().canAccess('support', 'contribute')
  const query = useQuery(formsQuery(useWorkspaceId()))
  const { createForm } = useFormChanges()
  const trash = useTrashEntry('form')
  const { profile } = useProfile(useUserId())
  // As long as the profile is not loaded, or has no email, the list of recipients is empty and the
  // form is created all the same.
  const create = () => {
    // Whoever makes a form hears of the answers, until they say otherwise.
    const notification_recipients = profile?.email ? [{ type: 'custom', value: profile.email }] : []
    // Leads straight to the fields, since a new form has no answers to look at.
    const opened = ({ id }: { id: string }) => void navigate(`${formAddress(id)}?tab=fields`)
    // The recipients come after the spread, so they replace any that firstForm may bring.
    createForm.mutate({ ...firstForm(t), notification_recipients }, { onSuccess: opened })
  }
  // Stands in the header and in the empty state, and both show the same pending creation. Without
  // the right it is false, which React renders as nothing.
  const add = canEdit && (
    <Button variant="primary" icon={Plus} loading={createForm.isPending} onClick={create}>
      {t('new', 'New Form')}
    </Button>
  )
  // Adds up one number per form and writes it in the reader's language. Until the data is there
  // the whole chain yields undefined, so no misleading 0 appears. For the published figure, Number
  // turns true into 1: three forms with two published give "2".
  const sum = (count: (form: ListedForm) => number) =>
    query.data?.reduce((all, form) => all + count(form), 0).toLocaleString(i18n.language)
  // The figures disappear only when the list has loaded and is empty. While it loads the length is
  // undefined, which is not 0, so the strip already holds its place.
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
            { label: t('figures.all', 'Answers in total'), value: sum(({ total }) => total) },
          ]}
        />
      )}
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
        {(forms) => <FormTable forms={forms} canEdit={canEdit} />}
      </QueryView>
    </Page>
  )
}

type Props = { forms: ListedForm[]; canEdit: boolean }

/** A form that people have filled in opens at what they wrote. */
const openingOf = ({ id, total }: ListedForm) => `${formAddress(id)}${total > 0 ? '?tab=submissions' : ''}`

/** Which form brings something in, and which one has fallen silent. */
function FormTable({ forms, canEdit }: Props) {
  const { t, i18n } = useTranslation('forms')
  // Called once for the table; the function it returns then builds the menu for each row, as hooks
  // may not be called in a loop over rows.
  const menuOf = useFormMenu(canEdit)
  const count = (value: number) => value.toLocaleString(i18n.language)
  // Shared by the status column and the list row, so both show the same state.
  const badge = (form: ListedForm) => {
    const state = formStateOf(form)
    // The state is worked out by formStateOf, and the same value is passed on as the stored one.
    return <StateBadge states={formStates} state={state} stored={state} />
  }
  return (
    <DataTable
      label={t('title', 'Forms')}
      rows={forms}
      nameOf={({ name }) => name}
      menuOf={menuOf}
      columns={[
        {
          id: 'name',
          label: t('common:column.name', 'Name'),
          width: 220,
          grow: 2,
          sortBy: ({ name }) => name,
          cell: (form) => (
            <Link to={openingOf(form)} className="ring-inset-focus font-medium">
              {form.name}
            </Link>
          ),
        },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 120,
          stays: true,
          sortBy: formStateOf,
          cell: badge,
        },
        {
          id: 'latest',
          label: t('latest', 'Last answer'),
          width: 120,
          // Sorts by the raw time and not by the wording that Moment shows.
          sortBy: ({ latest_at }) => latest_at,
          // A form without answers has no latest time, and its cell stays empty.
          cell: ({ latest_at }) => latest_at && <Moment value={latest_at} />,
        },
        {
          id: 'recent',
          label: t('figures.recent', 'Answers in 30 days'),
          width: 150,
          isEnd: true,
          stays: true,
          // Sorting gets the number and the cell gets the formatted text. Compared as texts,
          // "1,200" would come before "30".
          sortBy: ({ recent }) => recent,
          cell: ({ recent }) => count(recent),
        },
        {
          id: 'total',
          label: t('figures.all', 'Answers in total'),
          width: 130,
          isEnd: true,
          sortBy: ({ total }) => total,
          cell: ({ total }) => count(total),
        },
      ]}
      listRow={(form) => ({
        href: openingOf(form),
        title: form.name,
        detail:
          form.total > 0
            ? t('recentCount', '{{count}} in 30 days', { count: form.recent })
            : t('noSubmissions', 'Nothing has come in yet'),
        badge: badge(form),
      })}
    />
  )
}

/**
 * Returns a function that makes the menu of a form from its state, its number of answers and the
 * right to edit.
 */
function useFormMenu(canEdit: boolean) {
  const { t } = useTranslation('forms')
  const navigate = useNavigate()
  const { duplicateForm } = useFormChanges()
  // The toast appears only if copying succeeded, so nobody pastes something old believing it to be
  // the link.
  const copy = async (slug: string | null) => {
    if (await copyTextToClipboard(publicFormAddress(slug))) showToast({ title: t('linkCopied', 'Link copied') })
  }
  return (form: ListedForm): MenuEntry[] => {
    // The public address is offered only for a published form; drafts and closed forms get neither
    // the link nor the copy entry.
    const isOpen = formStateOf(form) === 'published'
    // Entries that do not apply remain in the list as false. Editing is listed only for forms with
    // answers, because their row opens the submissions and the fields need a way of their own.
    return [
      canEdit &&
        form.total > 0 && {
          label: t('editForm', 'Edit form'),
          icon: PencilLine,
          onSelect: () => void navigate(`${formAddress(form.id)}?tab=fields`),
        },
      isOpen && { label: t('open', 'Open the form'), icon: ExternalLink, href: publicFormAddress(form.slug) },
      isOpen && { label: t('copyLink', 'Copy link'), icon: LinkIcon, onSelect: () => void copy(form.slug) },
      canEdit && {
        label: t('duplicate', 'Duplicate'),
        icon: CopyPlus,
        // Opens the copy by the id that the mutation returns, not the form it was made from.
        onSelect: () => duplicateForm.mutate(form, { onSuccess: (made) => void navigate(formAddress(made.id)) }),
      },
    ]
  }
}
