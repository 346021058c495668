import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject } from '~/packages/db/jsonObject'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { isNavItemVisible } from '~/shared/nav/navItems'
import { useNavVisibility } from '~/shared/nav/useNavVisibility'
import { useLastRoom } from '~/shared/ui/useLastRoom'
import { useToday } from '~/shared/ui/useToday'
import { homeFactsQuery } from './homeFactsQuery'
import { MentionText } from './MentionText'
import { appOfFact, overviewText } from './overviewText'

/** The usual length of the text, which takes more lines on a phone. */
const skeletonLines = [
  'block w-full',
  'block w-11/12',
  'block w-4/5 md:w-3/5',
  'block w-10/12 md:hidden',
  'block w-3/5 md:hidden',
]

/** What the first steps take up where nobody has seen them yet: on phones one of them, else those of an administrator or of a member. */
const roomOfSteps = (isAdmin: boolean) => (window.innerWidth < 768 ? 156 : isAdmin ? 600 : 240)

/** What matters first today, in a few sentences. A new workspace has nothing to tell of, and sees its first steps. */
export function Overview() {
  const { t, i18n } = useTranslation('common')
  const workspaceId = useWorkspaceId()
  const { currentMembership, isAdmin } = useCurrentWorkspace()
  const isClosed = jsonObject(currentMembership?.setup_checklist ?? null).dismissed === true
  const today = useToday()
  const visibility = useNavVisibility()
  const { data, isPending } = useQuery(homeFactsQuery(workspaceId, today))
  const facts = data?.filter(({ fact }) => isNavItemVisible({ appId: appOfFact[fact] }, visibility))
  const plain = overviewText(facts ?? [], { t, language: i18n.language, today })
  // Asked for once the plain text stands, which stays when nobody answers.
  const { data: wording } = useQuery({
    queryKey: ['home-wording', plain],
    queryFn: async ({ signal }) => (await import('./rewordOverview')).rewordOverview(plain, signal),
    enabled: plain !== '',
    staleTime: Infinity,
    retry: false,
  })
  const text = wording ?? plain
  const look = 'mt-3 max-w-read text-base leading-7 text-muted-foreground md:text-lg md:leading-8'
  return (
    <>
      {isPending && (
        <p aria-hidden className="mt-3 flex max-w-read animate-skeleton flex-col gap-4 py-2">
          {skeletonLines.map((look) => (
            <span key={look} className={`h-3 rounded-full bg-muted ${look}`} />
          ))}
        </p>
      )}
      {text && (
        <p className={look}>
          <MentionText text={text} />
        </p>
      )}
      <div ref={useLastRoom('home checklist', isClosed ? 0 : roomOfSteps(isAdmin))} className="flow-root">
        <div className="peer mt-5 max-w-read empty:mt-0">
          <FeatureParts place="home checklist" recordId={workspaceId} />
        </div>
        {facts && !text && (
          <p className={`hidden peer-empty:block ${look}`}>{t('home.overview.calm', 'Nothing urgent today.')}</p>
        )}
      </div>
    </>
  )
}
