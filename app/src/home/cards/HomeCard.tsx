import type { UseQueryResult } from '@tanstack/react-query'
import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { WidgetErrorBoundary } from '~/shared/errors/WidgetErrorBoundary'
import { useFeatures } from '~/shared/nav/featureContext'
import { isNavItemVisible, type Guard } from '~/shared/nav/navItems'
import { useNavVisibility } from '~/shared/nav/useNavVisibility'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { PictureSkeleton } from './PictureSkeleton'
import { SnippetList } from './SnippetList'
import type { CardData, Snippet } from './snippets'

type Props = {
  title: string
  /** Who has the module. */
  guard: Guard
  /** The page with all of them. */
  page: string
  /** Where they are as long as there is no such page. */
  sheet?: string
  query: Pick<UseQueryResult<CardData<Snippet>>, 'data' | 'isPending' | 'refetch'>
  hasPictures?: boolean
  actions?: ReactNode
  failure: string
  empty: {
    icon: LucideIcon
    title: string
    /** "Add your first deal", where the person may. */
    firstStep?: string
    /** The page that makes one, where it is another. */
    maker?: string
  }
}

/** The first few records of a kind. It loads and fails by itself. */
export function HomeCard({ title, guard, page, sheet, query, hasPictures = false, actions, failure, empty }: Props) {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const { navigation, create, complete } = useFeatures()
  const visibility = useNavVisibility()
  const isOffered = (entry: Guard & { href: string }) => isNavItemVisible(entry, visibility)
  if (!isNavItemVisible(guard, visibility)) return null

  const all = navigation.some((entry) => entry.href === page && isOffered(entry)) ? page : sheet
  const maker = create.find((entry) => entry.href.split('?')[0] === (empty.maker ?? page) && isOffered(entry))
  const skeleton = hasPictures ? <PictureSkeleton /> : <Skeleton rows={3} size="panel" />
  return (
    <WidgetErrorBoundary name={title}>
      <Card
        title={title}
        count={query.data?.count}
        open={all ? { href: all, label: t('home.openAll', 'Open {{title}}', { title }) } : undefined}
        actions={actions}
      >
        <QueryView query={query} size="panel" errorTitle={failure} skeleton={<div className="pb-2">{skeleton}</div>}>
          {({ rows }) =>
            rows.length > 0 ? (
              <SnippetList snippets={rows} />
            ) : (
              <EmptyState
                size="panel"
                icon={empty.icon}
                title={empty.title}
                actions={
                  // What else is offered comes a moment after the page. Until then the button has its room.
                  (maker || complete) &&
                  empty.firstStep && (
                    <span className={maker ? undefined : 'invisible'}>
                      <Button size="sm" onClick={() => maker && void navigate(maker.href)}>
                        {empty.firstStep}
                      </Button>
                    </span>
                  )
                }
              />
            )
          }
        </QueryView>
      </Card>
    </WidgetErrorBoundary>
  )
}
