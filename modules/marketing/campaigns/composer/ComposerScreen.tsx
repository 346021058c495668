import { useQuery } from '@tanstack/react-query'
import { useEffect, useState, type ReactNode } from 'react'
import { Navigate, useLocation, useNavigate, useParams, useSearchParams } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RequireModule } from '~/shared/guards/RequireModule'
import { RecordView } from '~/shared/records/RecordView'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { QueryView } from '~/shared/ui/QueryView'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { campaignAddress, campaignList, campaignTitle, designAddress } from '~/modules/marketing/campaigns/campaigns'
import { campaignQuery, chosenPeopleQuery, type Campaign } from '~/modules/marketing/campaigns/campaignsData'
import { composedOf, emptyMail, type Chosen, type Composed } from './composed'
import { Composer } from './Composer'
import { useKeepDraft } from './useKeepDraft'

/** Only for those who may also send. */
const ForSenders = ({ children }: { children: ReactNode }) => (
  <RequireModule module="marketing" minLevel="contribute" fallback={campaignList.href}>
    {children}
  </RequireModule>
)

export const NewCampaignScreen = () => (
  <ForSenders>
    <NewMail />
  </ForSenders>
)

/** A new mail to many. This browser keeps it until it is saved or sent. */
function NewMail() {
  const { t } = useTranslation('marketing')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const [params] = useSearchParams()
  const { state } = useLocation() as { state: { people?: Chosen[] } | null }
  const [id, setId] = useState(() => crypto.randomUUID())
  const key = `zorvex:campaign-mail:${useUserId()}:${workspaceId}`
  const [mail, setMail, forget] = usePersistedState<Composed>(key, emptyMail)
  const { save, tellSaved } = useKeepDraft(id)
  const change = (changes: Partial<Composed>) => setMail((before) => ({ ...before, ...changes }))

  const [list, segment] = [params.get('list'), params.get('segment')]
  const people = state?.people
  useEffect(() => {
    if (!list && !segment && !people) return
    if (people) setMail((before) => ({ ...before, to: 'people', people }))
    else setMail((before) => ({ ...before, to: list ? `list:${list}` : `segment:${segment}` }))
    // What the link asks for holds once: after a reload it is as somebody left it.
    void navigate('/marketing/campaigns/new', { replace: true })
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- the others stay the same
  }, [list, segment, people])
  return (
    <Composer
      title={t('nav:newCampaign', 'New Campaign')}
      mail={mail}
      onChange={change}
      onSave={async () => {
        if (!(await save(mail))) return
        forget()
        setId(crypto.randomUUID())
        tellSaved()
      }}
      onSend={async () => {
        if (!(await save(mail))) return
        forget()
        void navigate(`${campaignAddress(id)}?send`, { replace: true })
      }}
    />
  )
}

/** A draft, open to be changed. */
export function EditCampaignScreen() {
  const { t } = useTranslation('marketing')
  const { id = '' } = useParams()
  const workspaceId = useWorkspaceId()
  return (
    <RecordView
      query={useQuery(campaignQuery(workspaceId, id))}
      isEdited
      failed={t('oneFailed', 'This campaign could not be loaded')}
      missing={t('missing', 'This campaign no longer exists, or you do not have access')}
      list={campaignList}
    >
      {(campaign) =>
        campaign.status === 'draft' ? (
          <ForSenders>
            <DraftPeople key={campaign.id} campaign={campaign} />
          </ForSenders>
        ) : (
          <Navigate to={campaignAddress(campaign.id)} replace />
        )
      }
    </RecordView>
  )
}

function DraftPeople({ campaign }: { campaign: Campaign }) {
  const people = useQuery({ ...chosenPeopleQuery(campaign.id), enabled: campaign.audience === 'people' })
  if (campaign.audience !== 'people') return <DraftComposer campaign={campaign} people={[]} />
  return (
    <QueryView query={people}>
      {(chosen) => (
        <DraftComposer
          campaign={campaign}
          people={chosen.map(({ contact_id, full_name, email, left_out }) => ({
            id: contact_id,
            name: full_name || email,
            email,
            status: left_out,
          }))}
        />
      )}
    </QueryView>
  )
}

function DraftComposer({ campaign, people }: { campaign: Campaign; people: Chosen[] }) {
  const navigate = useNavigate()
  const [opened] = useState(() => ({ ...campaign, mail: composedOf(campaign, people) }))
  const [mail, setMail] = useState(opened.mail)
  const [isChanged, setChanged] = useState(false)
  const { save, tellSaved } = useKeepDraft(campaign.id, opened)
  const address = campaignAddress(campaign.id)
  const leave = async (search: string) => {
    if (!(await save(mail))) return false
    setChanged(false)
    // The question about leaving has to be gone first.
    setTimeout(() => void navigate(address + search, { replace: true }))
    return true
  }
  return (
    <>
      <LeaveQuestion isChanged={isChanged} />
      <Composer
        title={campaignTitle(campaign.name)}
        mail={mail}
        design={designAddress(campaign)}
        onChange={(changes) => {
          setMail((before) => ({ ...before, ...changes }))
          setChanged(true)
        }}
        onSave={async () => {
          if (await leave('')) tellSaved()
        }}
        onSend={() => leave('?send')}
      />
    </>
  )
}
