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
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { acknowledgmentsQuery, policiesQuery, type Acknowledgment, type Policy } from './policiesData'

const PolicyGeneratorDialog = promptPart(() =>
  import('./PolicyGeneratorDialog').then((file) => file.PolicyGeneratorDialog),
)

/** The rules of the workspace, and how many people have accepted each. */
export function PoliciesScreen() {
  const { t } = useTranslation('policies')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { data: acknowledgments = [] } = useQuery(acknowledgmentsQuery(workspaceId))
  const [isDrafting, setDrafting] = useState(false)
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
  return (
    <Page
      title={t('title', 'Policies')}
      ground="sheet"
      path={<BackToList href="/hr" label={t('toHr', 'Go to HR')} />}
      actions={
        <>
          <span className="max-sm:hidden">{draft}</span>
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
        {(policies) => (
          <ul aria-label={t('title', 'Policies')} className="-mx-4 divide-y border-y md:-mx-6">
            {policies.map((policy) => (
              <PolicyRow
                key={policy.id}
                policy={policy}
                given={acknowledgments.filter(({ policy_id }) => policy_id === policy.id)}
              />
            ))}
          </ul>
        )}
      </QueryView>
      {isDrafting && <PolicyGeneratorDialog onClose={() => setDrafting(false)} />}
    </Page>
  )
}

function PolicyRow({ policy, given }: { policy: Policy; given: Acknowledgment[] }) {
  const { t } = useTranslation('policies')
  const category = policyCategories[policy.category]
  const accepted = given.filter(({ status }) => status === 'acknowledged').length
  return (
    <li className="relative flex items-center gap-4 px-4 py-3 text-sm hover:bg-hover md:px-6">
      <div className="min-w-0 flex-1">
        <Link
          to={policyAddress(policy.id)}
          className="ring-inset-focus block truncate font-medium after:absolute after:inset-0"
        >
          {policy.title}
        </Link>
        <p className="mt-0.5 truncate text-xs text-muted-foreground">
          {category ? t(category.key, category.english) : policy.category} · v{policy.version}
        </p>
      </div>
      {given.length > 0 && (
        <span className="tnum text-muted-foreground max-sm:hidden">
          {t('acceptedOf', '{{accepted}} of {{total}} accepted', { accepted, total: given.length })}
        </span>
      )}
      <span className="flex w-24 justify-end">
        <StatusBadge status={policy.status} />
      </span>
    </li>
  )
}
