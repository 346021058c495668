import { Play, RotateCw } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { embedAddress } from './embedCodes'

/** The project as visitors of another website have it. */
export function EmbedPreview({ token }: { token: string | undefined }) {
  const { t } = useTranslation('embedding')
  const [loads, setLoads] = useState(0)
  const isLaunched = token !== undefined && loads > 0
  return (
    <section aria-labelledby="embed-preview" className="flex min-w-0 flex-col pb-8">
      <div className="flex items-center gap-2 pt-2">
        <div className="min-w-0 flex-1">
          <h2 id="embed-preview" className="heading text-lg">
            {t('livePreview', 'Live Preview')}
          </h2>
          <p className="mt-1 text-sm text-muted-foreground">{t('testEmbeddedEditor', 'Test the embedded editor')}</p>
        </div>
        <Button icon={isLaunched ? RotateCw : Play} disabled={!token} onClick={() => setLoads(loads + 1)}>
          {isLaunched ? t('reload', 'Reload') : t('launch', 'Launch')}
        </Button>
      </div>
      <div className="mt-5 flex h-[32rem] items-center justify-center overflow-hidden rounded-lg border bg-muted">
        {isLaunched ? (
          <iframe
            key={loads}
            src={embedAddress(token)}
            title={t('livePreview', 'Live Preview')}
            className="size-full"
          />
        ) : (
          <p className="px-4 text-center text-sm text-muted-foreground">
            {token
              ? t('clickLaunchToTest', 'Click "Launch" to test the embed')
              : t('generateTokenToPreview', 'Generate an access token to preview')}
          </p>
        )}
      </div>
    </section>
  )
}
