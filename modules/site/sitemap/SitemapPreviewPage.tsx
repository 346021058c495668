import { Copy } from 'lucide-react'
import { useEffect, useState } from 'react'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PageTop } from '~/modules/site/services/frame/PageTop'
import { buildSitemapXml } from '~/modules/site/services/sitemap'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'

/** What crawlers are told, for those who look after the website. */
export function SitemapPreviewPage() {
  const { t } = useTranslation('site')
  const [xml] = useState(() => buildSitemapXml())
  const count = xml.split('<url>').length - 1
  const title = `${t('sitemap.pageTitle', 'Sitemap Preview')} — ${count} ${t('sitemap.urls', 'URLs')}`
  // After the title that every page of the website gets.
  useEffect(() => {
    const timer = setTimeout(() => (document.title = title))
    return () => clearTimeout(timer)
  }, [title])

  async function copy() {
    const isCopied = await copyTextToClipboard(xml)
    showToast(
      isCopied
        ? { title: t('i18n.sitemapXmlCopiedToClipboard', 'Sitemap XML copied to clipboard!') }
        : {
            kind: 'error',
            title: t('sitemap.notCopied', 'Your browser did not allow copying'),
            text: t('sitemap.copyByHand', 'Select the text below and copy it yourself.'),
          },
    )
  }

  return (
    <>
      <PageTop
        title={t('i18n.sitemapGenerator', 'Sitemap Generator')}
        text={t('sitemap.urlCount', '{{count}} URLs generated from siteData', { count })}
      >
        <div data-main-action>
          <Button variant="primary" size="lg" icon={Copy} loading={false} onClick={copy}>
            {t('sitemap.copyXml', 'Copy XML to Clipboard')}
          </Button>
        </div>
      </PageTop>
      <div className="site-edge pb-12">
        <pre dir="ltr" className="max-h-[80vh] overflow-auto rounded-lg border bg-card p-4 text-xs">
          {xml}
        </pre>
      </div>
    </>
  )
}
