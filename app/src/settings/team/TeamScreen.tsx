import { useQuery } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { teamQuery } from './teamData'

export function TeamScreen() {
  const { t } = useTranslation('settings')
  const team = useQuery(teamQuery)
  return (
    <Page title={t('team.title', 'Team')} width="form">
      <QueryView query={team}>
        {(people) => (
          <ul>
            {people.map((person) => (
              <li key={person.user_id} className="flex h-10 items-center border-b text-sm">
                <span className="flex-1 font-medium">{person.display_name}</span>
                <span className="text-muted-foreground">{person.job_title}</span>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </Page>
  )
}
