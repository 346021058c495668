import { useQuery } from '@tanstack/react-query'
import { FileSignature, Plus, RefreshCw, Settings2, UserRoundCheck } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { useToday } from '~/shared/ui/useToday'
import { CareersEditor } from './careers/CareersEditor'
import { Checks } from './Checks'
import { JobList } from './JobList'
import { Offers } from './Offers'
import { jobStatus, offerAddress, offerStatus, recruitmentAddress } from './recruitment'
import { offersQuery, requisitionsQuery } from './recruitmentData'
import { useJobBoards } from './useJobBoards'

const BoardsDialog = promptPart(() => import('./BoardsDialog').then((file) => file.BoardsDialog))
const RehireDialog = promptPart(() => import('./RehireDialog').then((file) => file.RehireDialog))

const tabs = { jobs: JobList, offers: Offers, checks: Checks, careers: CareersEditor }
type TabName = keyof typeof tabs

/** The jobs that the workspace has to give, and what it has offered to whom. */
export function RecruitmentScreen() {
  const { t, i18n } = useTranslation('recruitment')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const [params, setParams] = useSearchParams()
  const wanted = params.get('tab') ?? ''
  const tab = Object.hasOwn(tabs, wanted) ? (wanted as TabName) : 'jobs'
  const Shown = tabs[tab]
  const { data: jobs } = useQuery(requisitionsQuery(workspaceId))
  const { data: offers } = useQuery(offersQuery(workspaceId))
  const { sync } = useJobBoards()
  const [opened, setOpened] = useState<'boards' | 'rehire'>()
  const today = useToday()
  const write = (count: number | undefined) => count?.toLocaleString(i18n.language)
  return (
    <Page
      title={t('title', 'Recruitment')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <MoreMenu
            loading={sync.isPending}
            entries={[
              {
                label: t('offer.write', 'Write an offer'),
                icon: FileSignature,
                onSelect: () => void navigate(offerAddress()),
              },
              {
                label: t('rehire.title', 'Rehire a former colleague'),
                icon: UserRoundCheck,
                onSelect: () => setOpened('rehire'),
              },
              'line',
              { label: t('boards.sync', 'Send ads to job boards'), icon: RefreshCw, onSelect: () => sync.mutate() },
              { label: t('boards.title', 'Job boards'), icon: Settings2, onSelect: () => setOpened('boards') },
            ]}
          />
          <Button variant="primary" icon={Plus} onClick={() => void navigate(`${recruitmentAddress}/jobs/new`)}>
            {t('job.new', 'New Job Ad')}
          </Button>
        </>
      }
    >
      <FigureStrip
        figures={[
          {
            label: t('figure.open', 'Published jobs'),
            value: write(jobs?.filter(({ status }) => jobStatus(status) === 'published').length),
          },
          {
            label: t('figure.candidates', 'Candidates'),
            value: write(jobs?.reduce((sum, { candidate_count }) => sum + candidate_count, 0)),
          },
          {
            label: t('figure.offers', 'Offers waiting for an answer'),
            value: write(offers?.filter((offer) => offerStatus(offer, today) === 'sent').length),
          },
        ]}
      />
      <Tabs<TabName>
        isPageWide
        label={t('title', 'Recruitment')}
        value={tab}
        onChange={(next) => setParams(next === 'jobs' ? {} : { tab: next }, { replace: true })}
        tabs={[
          { value: 'jobs', label: t('jobs.title', 'Job ads') },
          { value: 'offers', label: t('offers.title', 'Offers') },
          { value: 'checks', label: t('checks.title', 'Background checks') },
          { value: 'careers', label: t('careers.title', 'Careers page') },
        ]}
      />
      {tab === 'careers' ? (
        <div className="scroll-region">
          <Shown />
        </div>
      ) : (
        <Shown />
      )}
      {opened === 'boards' && <BoardsDialog onClose={() => setOpened(undefined)} />}
      {opened === 'rehire' && <RehireDialog onClose={() => setOpened(undefined)} />}
    </Page>
  )
}
