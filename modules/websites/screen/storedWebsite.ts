import { withBase } from '~/modules/websites/content/baseRules'
import { emptyWebsite } from '~/modules/websites/content/newWebsite'
import { readWebsite, type Website, type WebsiteContent } from '~/modules/websites/content/website'
import { translations } from '~/packages/core/translations'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Design } from '~/shared/drawing/stored/design'

export const pageName = (number: number): string =>
  number === 1
    ? translations.t('website:pages.home', 'Home')
    : translations.t('website:pages.numbered', 'Page {{number}}', { number })

/** What a project holds; a site without content has one empty page. */
export function websiteOf(project: Pick<Design, 'content'>): Website {
  const content = jsonObject(JSON.parse(JSON.stringify(project.content ?? {}))) as WebsiteContent
  return content.html || content.gjsProject || content.pages
    ? withBase(readWebsite(content, pageName))
    : emptyWebsite(pageName(1))
}
