/*
 * Lists the workspace's policies in a table and offers two ways to add one: writing it by hand or
 * having drafts generated. Two queries feed it: the policies, whose loading, failure and emptiness
 * are left to QueryView, and the acknowledgments, which are joined to the policies on the client.
 * PoliciesScreen holds the page, its buttons and the open state of the generator dialog.
 * PolicyTable turns both lists into rows with counts and describes the columns, and the same small
 * helpers serve the cells, the sorting and the list rows.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus, ScrollText, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { Link, useNavigate } from 'react-router'
import { policiesAddress, policyAddress, policyCategories } from '~/modules/people/services/policies'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SideButton } from '~/shared/ui/SideButton'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { acknowledgmentsQuery, policiesQuery, type Acknowledgment, type Policy } from './policiesData'

/**
 * The dialog's module exports it by name, so the import is mapped to that one component before
 * promptPart gets it. The dynamic import keeps its code out of this module's static imports.
 */
const PolicyGeneratorDialog = promptPart(() =>
  import('./PolicyGeneratorDialog').then((file) => file.PolicyGeneratorDialog),
)

/** The rules of the workspace, and how many people have accepted each. */
export function PoliciesScreen() {
  const { t } = useTranslation('policies')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  // The table does not wait for this query. Until it has data the list is empty, every total is 0,
  // and the column for acceptance stays blank instead of claiming that nobody accepted.
  const { data: acknowledgments = [] } = useQuery(acknowledgmentsQuery(workspaceId))
  // The dialog is mounted only while this is true, so what was typed is gone after closing and the
  // next opening starts with an empty form.
  const [isDrafting, setDrafting] = useState(false)
  // Shown only in the empty state. The page head has its own SideButton for the same action, and
  // both set the same flag.
  const draft = (
    <Button icon={Sparkles} onClick={() => setDrafting(true)}>
      {t('ai.open', 'Draft with AI')}
    </Button>
  )
  const add = (
    <Button variant="primary" icon={Plus} onClick={() => void navigate(`${policiesAddress}/new`)}>
      {t('new', 'New Policy')}
    </Button>
  )
  // The policies query is a hook called inside the JSX. It has to stay in a place that runs on
  // each render, so it must not move into a condition or into the function that draws the table.
  return (
    <Page
      title={t('title', 'Policies')}
      ground="sheet"
      scrolls={false}
      path={<BackToList href="/hr" label={t('toHr', 'Go to HR')} />}
      actions={
        <>
          <SideButton icon={Sparkles} label={t('ai.open', 'Draft with AI')} onClick={() => setDrafting(true)} />
          {add}
        </>
      }
    >
      <QueryView
        query={useQuery(policiesQuery(workspaceId))}
        errorTitle={t('failed', 'The policies could not be loaded')}
        empty={
          <EmptyState
            icon={ScrollText}
            title={t('empty', 'No policies yet')}
            text={t('use', 'Write down what everybody should know, and see who has read it')}
            actions={
              <>
                {draft}
                {add}
              </>
            }
          />
        }
      >
        {(policies) => <PolicyTable policies={policies} acknowledgments={acknowledgments} />}
      </QueryView>
      {isDrafting && <PolicyGeneratorDialog onClose={() => setDrafting(false)} />}
    </Page>
  )
}

type TableProps = { policies: Policy[]; acknowledgments: Acknowledgment[] }

/** Which rules hold, who has still to accept them, and which are due to be looked at again. */
function PolicyTable({ policies, acknowledgments }: TableProps) {
  const { t, i18n } = useTranslation('policies')
  // A category missing from policyCategories is shown as it is stored, so a row never loses its
  // kind. The column sorts with the same function, which means by the translated word and not by
  // the stored key.
  const kindOf = ({ category }: Policy) => {
    const known = policyCategories[category]
    return known ? t(known.key, known.english) : category
  }
  // Joins on policy_id by going through the whole list of acknowledgments once for each policy.
  // The work therefore grows with policies times acknowledgments.
  const rows = policies.map((policy) => {
    const given = acknowledgments.filter(({ policy_id }) => policy_id === policy.id)
    // The total counts acknowledgment records in whatever status, not the people in the workspace.
    // With records that are acknowledged, acknowledged and overdue, total is 3 and accepted is 2.
    return { ...policy, total: given.length, accepted: given.filter(({ status }) => status === 'acknowledged').length }
  })
  type Row = (typeof rows)[number]
  // Gives false when there are no records, which React draws as nothing and filter(Boolean) drops
  // from the detail line. That avoids a "0 of 0 accepted" for such policies.
  const acceptedOf = ({ accepted, total }: Row) =>
    total > 0 && t('acceptedOf', '{{accepted}} of {{total}} accepted', { accepted, total })
  return (
    <DataTable
      label={t('title', 'Policies')}
      rows={rows}
      nameOf={({ title }) => title}
      columns={[
        {
          id: 'name',
          label: t('name', 'Name'),
          width: 240,
          grow: 2,
          sortBy: ({ title }) => title,
          cell: ({ id, title }) => (
            <Link to={policyAddress(id)} className="ring-inset-focus font-medium">
              {title}
            </Link>
          ),
        },
        { id: 'kind', label: t('kind', 'Kind'), width: 120, sortBy: kindOf, cell: kindOf },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 110,
          stays: true,
          // Sorts by the stored status word, so the order follows that word and not a translated
          // label.
          sortBy: ({ status }) => status,
          cell: ({ status }) => <StatusBadge status={status} />,
        },
        {
          id: 'accepted',
          label: t('accepted', 'Accepted'),
          width: 160,
          stays: true,
          // Sorts by the share and not by the number: 3 of 4 gives 0.75 and ranks above 5 of 10
          // with 0.5. Without records the value is null, because 0 / 0 would be NaN, which cannot
          // be ordered.
          sortBy: ({ accepted, total }) => (total > 0 ? accepted / total : null),
          cell: acceptedOf,
        },
        {
          id: 'review',
          label: t('review', 'Next review'),
          width: 130,
          sortBy: ({ review_date }) => review_date,
          // A policy without a review date gets an empty cell, as Day is only made when there is a
          // value.
          cell: ({ review_date }) => review_date && <Day value={review_date} />,
        },
        {
          id: 'version',
          label: t('version', 'Version'),
          width: 90,
          isEnd: true,
          sortBy: ({ version }) => version,
          // Only the shown text follows the language. Sorting uses the number itself, so version
          // 10 comes after 9 and not after 1.
          cell: ({ version }) => version.toLocaleString(i18n.language),
        },
      ]}
      listRow={(policy) => ({
        href: policyAddress(policy.id),
        title: policy.title,
        detail: [kindOf(policy), acceptedOf(policy)].filter(Boolean).join(' · '),
        badge: <StatusBadge status={policy.status} />,
      })}
    />
  )
}
