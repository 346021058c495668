/*
 * Shows one policy from the address, or the form for a new one. PolicyScreen looks the id up in
 * the workspace's list of policies and hands a match to Opened; without a match it shows the form,
 * the state of the query or a notice that the policy is gone. Opened switches between reading,
 * editing and rewriting, and offers publishing, archiving and deleting through usePolicyChanges.
 * While reading, PolicyFacts and the text stand beside PolicyHistory.
 */
import { useQuery } from '@tanstack/react-query'
import { Archive, Megaphone, Pencil, SearchX, Sparkles, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { PolicyText } from '~/modules/people/services/PolicyText'
import { policiesAddress } from '~/modules/people/services/policies'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { policiesQuery, type Policy } from './policiesData'
import { PolicyForm } from './PolicyForm'
import { PolicyHistory } from './PolicyHistory'
import { usePolicyChanges } from './usePolicies'
import { MarkedText } from '~/shared/ui/MarkedText'

/**
 * Imported on demand, with the named export picked out for promptPart, so reading a policy does
 * not need the dialog's code in this module.
 */
const RewriteDialog = promptPart(() => import('./RewriteDialog').then((file) => file.RewriteDialog))

/** One policy as people read it, with its versions and who accepted them. Under "new" one is written. */
export function PolicyScreen() {
  const { t } = useTranslation('policies')
  const { id = '' } = useParams()
  const query = useQuery(policiesQuery(useWorkspaceId()))
  // There is no query for a single policy: it is picked from the list, so new data in that list
  // reaches the open page as well. It is undefined while the list loads, after a failure, for an
  // unknown id and for "new".
  const policy = query.data?.find((one) => one.id === id)
  const back = <BackToList href={policiesAddress} label={t('toList', 'Go to the policies')} />
  // The key ties the state of Opened to one policy. Without it, moving straight to another policy
  // could keep the edit mode and the form values of the one before.
  if (policy) return <Opened key={policy.id} policy={policy} />
  // For "new" the form appears at once, without waiting for the list. For other ids QueryView
  // covers loading and failure, and its content is reached only with a loaded list that lacks the
  // id, which is why it can say that the policy no longer exists.
  return (
    <Page title={id === 'new' ? t('new', 'New Policy') : t('one', 'Policy')} path={back} width="form">
      {id === 'new' ? (
        <PolicyForm />
      ) : (
        <QueryView query={query} errorTitle={t('oneFailed', 'The policy could not be loaded')}>
          {() => <EmptyState icon={SearchX} title={t('missing', 'This policy no longer exists')} />}
        </QueryView>
      )}
    </Page>
  )
}

/** From when and for whom it holds. */
function PolicyFacts({ policy }: { policy: Policy }) {
  const { t } = useTranslation('policies')
  // Supplies the name for entity_id. If the id is not among these entities, its span stays empty
  // and the rest of the line is unaffected.
  const { entities } = useWorkspaceEntities()
  const { version, effective_date, review_date, entity_id, department, requires_acknowledgment } = policy
  // Only the version is shown in each case; the other facts drop out when they are null, empty or
  // false. The dates go through MarkedText because Day is an element and not a string, and so each
  // language can place it where its sentence needs it.
  return (
    <p className="flex flex-wrap gap-x-3 text-sm text-muted-foreground">
      <span>v{version}</span>
      {effective_date && (
        <span>
          <MarkedText
            text={t('inForceFrom', 'In force from {{when}}')}
            values={{ when: <Day value={effective_date} /> }}
          />
        </span>
      )}
      {review_date && (
        <span>
          <MarkedText text={t('nextReview', 'Next review {{when}}')} values={{ when: <Day value={review_date} /> }} />
        </span>
      )}
      {entity_id && <span>{entities.find(({ id }) => id === entity_id)?.entity_name}</span>}
      {department && <span>{department}</span>}
      {requires_acknowledgment && <span>{t('required', 'Everybody has to say that they have read it')}</span>}
    </p>
  )
}

/**
 * Is only drawn with a policy at hand, so nothing in it has to deal with a missing one. Publishing
 * and archiving send just the id and a status, while the edit form gets the whole policy.
 */
function Opened({ policy }: { policy: Policy }) {
  const { t } = useTranslation('policies')
  const navigate = useNavigate()
  const { publish, remove } = usePolicyChanges()
  // One value instead of two flags, so the form and the rewrite dialog cannot be open together.
  // "rewrite" keeps the reading view beneath its dialog; "edit" replaces that view, narrows the
  // page and takes the actions away. The form is mounted anew for each edit and so starts from the
  // policy as it is then.
  const [mode, setMode] = useState<'read' | 'edit' | 'rewrite'>('read')
  // Deleting waits for the answer to the question, and anything but a yes leaves the policy alone.
  const ask = async () => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete “{{name}}”?', { name: policy.title }),
      text: t(
        'deleteText',
        'Its versions and the record of who accepted them are deleted, too. This cannot be undone.',
      ),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    // The way back to the list is taken only on success. If deleting fails, the page stays where
    // it is.
    if (isSure) remove.mutate(policy.id, { onSuccess: () => void navigate(policiesAddress) })
  }
  // Decides which of the two status changes is on offer: an active policy can be archived, any
  // other can be published. An archived policy can therefore be made active again, just like a
  // draft.
  const isActive = policy.status === 'active'
  return (
    <Page
      title={policy.title}
      path={<BackToList href={policiesAddress} label={t('toList', 'Go to the policies')} />}
      beside={<StatusBadge status={policy.status} />}
      width={mode === 'edit' ? 'form' : 'page'}
      actions={
        mode !== 'edit' && (
          <>
            <MoreMenu
              entries={[
                { label: t('ai.rewrite', 'Rewrite with AI'), icon: Sparkles, onSelect: () => setMode('rewrite') },
                isActive && {
                  label: t('archive', 'Archive'),
                  icon: Archive,
                  // Archiving uses the same mutation as publishing, with another status. A change
                  // to publish in usePolicyChanges affects both actions.
                  onSelect: () => publish.mutate({ id: policy.id, status: 'archived' }),
                },
                'line',
                { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void ask() },
              ]}
            />
            {!isActive && (
              <Button
                icon={Megaphone}
                loading={publish.isPending}
                onClick={() => publish.mutate({ id: policy.id, status: 'active' })}
              >
                {t('publish', 'Publish')}
              </Button>
            )}
            <Button variant="primary" icon={Pencil} onClick={() => setMode('edit')}>
              {t('edit', 'Edit')}
            </Button>
          </>
        )
      }
    >
      {mode === 'edit' ? (
        <PolicyForm policy={policy} onDone={() => setMode('read')} />
      ) : (
        <div className="grid items-start gap-6 lg:grid-cols-[minmax(0,1fr)_320px]">
          <article className="rounded-lg border bg-card px-6 py-6 text-base md:px-8">
            <PolicyFacts policy={policy} />
            {policy.description && (
              <p dir="auto" className="mt-2 text-lg">
                {policy.description}
              </p>
            )}
            <div className="mt-5">
              <PolicyText content={policy.content} />
            </div>
          </article>
          <PolicyHistory policy={policy} />
        </div>
      )}
      {mode === 'rewrite' && <RewriteDialog policy={policy} onClose={() => setMode('read')} />}
    </Page>
  )
}
