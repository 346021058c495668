import { buildPublishedSiteHtml } from '~/modules/websites/content/siteFile'
import { siteFiles } from '~/modules/websites/content/siteFiles'
import { websiteOf } from '~/modules/websites/screen/storedWebsite'
import { cssOfPage } from '~/shared/builder/pages/builtPages'
import type { ShownProject } from '~/shared/nav/feature'
import { SharedPages } from '~/modules/create/services/builder/visitors/SharedPages'

export const SharedSite = (shown: ShownProject) => (
  <SharedPages
    {...shown}
    kind="website"
    contentOf={websiteOf}
    documentOf={(site, page) =>
      buildPublishedSiteHtml(page.html, cssOfPage(site, page), site.facts.seo, shown.share.design.name)
    }
    files={(site) => siteFiles(site, shown.share.design.name)}
  />
)
