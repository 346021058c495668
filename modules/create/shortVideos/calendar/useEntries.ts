import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { countryCode } from '~/packages/core/countries'
import { useToday } from '~/shared/ui/useToday'
import { creatorQuery } from '~/modules/create/shortVideos/postsData'
import { holidaysQuery, useCalendarSuggestions } from './calendarData'
import { entriesOfPosts, type CalendarEntry } from './entries'

/** What stands in a month: posts, and the public holidays where the person is. */
export function useEntries(month: string) {
  const { t } = useTranslation('holidays')
  const today = useToday()
  const { data: creator } = useQuery(creatorQuery(useUserId()))
  const posts = useCalendarSuggestions(month)
  const country = countryCode(creator?.country ?? '') ?? ''
  const { data: holidays = [] } = useQuery(holidaysQuery(country, Number(month.slice(0, 4))))
  const taken = new Set(posts.suggestions.map(({ scheduled_date, source_type }) => `${source_type} ${scheduled_date}`))
  const entries: CalendarEntry[] = [
    ...entriesOfPosts(posts.suggestions, today),
    ...holidays
      .filter(({ day }) => day.startsWith(month.slice(0, 7)) && !taken.has(`holiday ${day}`))
      .map(({ day, name }) => ({
        title: t(name.key, name.english),
        type: 'holiday' as const,
        date: day,
        tone: 'pink' as const,
      })),
  ]
  return { ...posts, entries }
}
