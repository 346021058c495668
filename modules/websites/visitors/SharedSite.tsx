import { buildPublishedSiteHtml } from '~/modules/websites/content/siteFile'
import { siteFiles } from '~/modules/websites/content/siteFiles'
import { websiteOf } from '~/modules/websites/screen/storedWebsite'
import { cssOfPage } from '~/shared/builder/pages/builtPages'
import type { ShownProject } from '~/shared/nav/feature'
import { SharedPages } from '~/modules/create/services/builder/visitors/SharedPages'

export const SharedSite = (shown: ShownProject) => {
  const { name: title, fonts } = shown.share.design
  return (
    <SharedPages
      {...shown}
      kind="website"
      contentOf={websiteOf}
      documentOf={(site, page) =>
        buildPublishedSiteHtml(page.html, cssOfPage(site, page), { seo: site.facts.seo, title, fonts })
      }
      files={(site) => siteFiles(site, title, fonts)}
    />
  )
}
