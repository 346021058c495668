import { useQuery } from '@tanstack/react-query'
import { FileSignature, LayoutTemplate, Zap } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { proposalAddress } from '~/modules/growth/services/proposals'
import { SellHubCreateAction } from '~/shared/customers/SellHubCreateAction'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { StatePills } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { QuickQuoteDialog } from './composer/QuickQuoteDialog'
import { NewProposalDialog } from './NewProposalDialog'
import { ProposalAmount } from './ProposalAmount'
import { ProposalBadge } from './ProposalBadge'
import { proposalColumns } from './proposalColumns'
import { allProposals, proposalGroups, proposalList, type ProposalGroup } from './proposals'
import { proposalCountsQuery, proposalsPageQuery } from './proposalsData'
import { useProposalRights } from './useProposalRights'

/** What was offered, and what customers made of it. */
export function ProposalsScreen() {
  const { t } = useTranslation('proposals')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const control = useRecordList(proposalList)
  const { state, setFilter, openNew, closeNew, newWith } = control
  const page = useQuery(proposalsPageQuery(workspaceId, state))
  const { data: counted } = useQuery(proposalCountsQuery(workspaceId))
  const { canEdit } = useProposalRights()
  const isWide = useMatchMedia('(min-width: 48rem)')
  const toTemplates = () => void navigate('/customers/templates')
  const [isQuick, setQuick] = useState(false)
  const counts: Partial<Record<'all' | ProposalGroup, number>> = { all: 0 }
  for (const { state: group, proposal_count } of counted ?? []) {
    counts[group as ProposalGroup] = proposal_count
    counts.all = (counts.all ?? 0) + proposal_count
  }
  const newProposal = <SellHubCreateAction tab="proposals" onCreate={openNew} />
  return (
    <Page
      title={t('nav:proposals', 'Proposals')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          {isWide ? (
            <Button variant="ghost" icon={LayoutTemplate} onClick={toTemplates}>
              {t('templates', 'Templates')}
            </Button>
          ) : (
            <IconButton icon={LayoutTemplate} label={t('templates', 'Templates')} onClick={toTemplates} />
          )}
          {canEdit &&
            (isWide ? (
              <Button icon={Zap} onClick={() => setQuick(true)}>
                {t('quickQuote', 'Quick quote')}
              </Button>
            ) : (
              <IconButton icon={Zap} label={t('quickQuote', 'Quick quote')} onClick={() => setQuick(true)} />
            ))}
          {newProposal}
        </>
      }
    >
      <StatePills
        states={proposalGroups}
        all={allProposals}
        value={(state.filters.state?.[0] ?? 'all') as 'all' | ProposalGroup}
        onChange={(next) => setFilter('state', next === 'all' ? [] : [next])}
        counts={counted && counts}
      />
      <ListBar
        control={control}
        searchLabel={t('search', 'Search proposals')}
        columns={proposalColumns}
        without={['state']}
      />
      <RecordTable
        control={control}
        query={page}
        columns={proposalColumns}
        label={t('nav:proposals', 'Proposals')}
        nameOf={(proposal) => proposal.title}
        listRow={(proposal) => ({
          href: proposalAddress(proposal.id),
          mark: (
            <Avatar
              name={proposal.company?.name ?? proposal.contact?.full_name ?? proposal.title}
              url={proposal.company?.logo_url}
              size={36}
              shape="square"
            />
          ),
          title: proposal.title,
          end: <ProposalAmount proposal={proposal} />,
          detail: proposal.company?.name ?? proposal.contact?.full_name,
          badge: <ProposalBadge proposal={proposal} />,
        })}
        empty={
          <EmptyState
            icon={FileSignature}
            title={t('none', 'No proposals yet')}
            text={t('use', 'Send customers a proposal that they can read and sign on their phone')}
            actions={newProposal}
          />
        }
        noMatch={t('noMatch', 'No proposals match')}
        failed={t('failed', 'Proposals could not be loaded')}
      />
      {newWith !== undefined && canEdit && <NewProposalDialog onClose={closeNew} />}
      {isQuick && <QuickQuoteDialog onClose={() => setQuick(false)} />}
    </Page>
  )
}
