import { createContext, useContext } from 'react'
import type { SiteFacts } from '~/modules/websites/content/website'
import type { PagePeople } from '~/shared/builder/people/pagePeople'
import type { OpenPages } from '~/shared/builder/pages/openPages'

/** Who else has it open. */
export const WebsitePeopleContext = createContext<PagePeople | undefined>(undefined)

export function useWebsitePeople(): PagePeople {
  const people = useContext(WebsitePeopleContext)
  if (!people) throw new Error('No website is open here')
  return people
}

/** The site that is open, for what only websites have. */
export const WebsiteContext = createContext<OpenPages<SiteFacts> | undefined>(undefined)

export function useWebsite(): OpenPages<SiteFacts> {
  const website = useContext(WebsiteContext)
  if (!website) throw new Error('No website is open here')
  return website
}
