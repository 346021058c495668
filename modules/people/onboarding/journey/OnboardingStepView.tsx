import { useQuery } from '@tanstack/react-query'
import { ArrowUpRight, Play } from 'lucide-react'
import { Link } from 'react-router'
import { PageText } from '~/modules/knowledge/services/PageText'
import type { Step } from '~/modules/people/onboarding/onboardingData'
import { stepVideoQuery } from '~/modules/people/onboarding/stepVideo'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { showTour } from '~/shared/help/openHelp'
import { MarkdownText } from '~/shared/markup/MarkdownText'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { SeenFilm, SeenText } from './SeenParts'
import { TrainingQuiz } from './TrainingQuiz'

/** Pages that the help leads through. */
const tourOf: Record<string, string> = {
  '/customers/deals': 'first-deal',
  '/create': 'first-design',
  '/brand/hub': 'brand',
}

type Props = {
  step: Step
  onPassed: () => Promise<void>
  /** How much of its film or text somebody has seen, in percent. */
  onSeen: (percent: number) => void
}

/** What there is to do in a step. */
export function OnboardingStepView({ step, onPassed, onSeen }: Props) {
  const { t } = useTranslation('journeys')
  const { mayOpen } = useNavigationSections()
  const config = jsonObject(step.config)
  const [headline, body, markdown, href] = ['headline', 'body', 'markdown', 'href'].map((name) =>
    jsonText(config[name]),
  )
  const words = body || markdown || step.description
  switch (step.step_type) {
    case 'complete_quiz':
      return <TrainingQuiz stepId={step.id} onPassed={onPassed} />
    case 'meet_team':
      return <Team />
    case 'watch_video':
      return (
        <div className="grid gap-4">
          <Video url={step.video_url || jsonText(config.video_url)} onSeen={onSeen} />
          {words && <MarkdownText text={words} />}
        </div>
      )
    default:
      return (
        <SeenText onSeen={onSeen}>
          {headline && <p className="text-lg font-medium">{headline}</p>}
          {words && (
            <div className="mt-2">
              <MarkdownText text={words} />
            </div>
          )}
          {step.page_id && (
            <div className="mt-2">
              <PageText id={step.page_id} />
            </div>
          )}
          {href && !mayOpen(href) && (
            <p className="mt-4 text-sm text-muted-foreground">
              {t('own.closed', 'You do not have access to this page. Go on with the next step.')}
            </p>
          )}
          {href && mayOpen(href) && tourOf[href] && (
            <div className="mt-4">
              <Button icon={Play} onClick={() => showTour(tourOf[href] ?? '')}>
                {t('own.tour', 'Take the tour')}
              </Button>
            </div>
          )}
          {href && mayOpen(href) && (
            <Link
              to={href}
              target="zorvex-tour"
              className="touch-target relative mt-4 inline-flex items-center gap-1.5 font-medium text-primary-text hover:underline"
            >
              {t('own.look', 'Open it and look around')}
              <ArrowUpRight size={16} aria-hidden />
            </Link>
          )}
        </SeenText>
      )
  }
}

function Video({ url, onSeen }: { url: string } & Pick<Props, 'onSeen'>) {
  const { t } = useTranslation('hr')
  const query = useQuery({ ...stepVideoQuery(url), enabled: url !== '' })
  if (!url) return <p>{t('academy.watchVideo.noUrl', 'No video has been set for this step yet.')}</p>
  return <QueryView query={query}>{(address) => address && <SeenFilm url={address} onSeen={onSeen} />}</QueryView>
}

const teamQuery = (workspaceId: string) =>
  backendQuery(['employee-directory', workspaceId, 'team'], () =>
    backendClient
      .from('employee_directory')
      .select('id, name, avatar_url, job_title')
      .eq('workspace_id', workspaceId)
      .order('name')
      .limit(60),
  )

function Team() {
  const { data = [] } = useQuery(teamQuery(useWorkspaceId()))
  return (
    <ul className="grid gap-3 sm:grid-cols-2">
      {data.map(({ id, name, avatar_url, job_title }) => (
        <li key={id} className="flex items-center gap-3 text-sm">
          <Avatar name={name ?? ''} url={avatar_url} size={36} />
          <span className="min-w-0">
            <span className="block truncate font-medium">{name}</span>
            <span className="block truncate text-xs text-muted-foreground">{job_title}</span>
          </span>
        </li>
      ))}
    </ul>
  )
}
