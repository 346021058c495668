import { inLine } from '~/packages/core/languages/inLine'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AppIconTile } from '~/shared/ui/AppIconTile'
import { classes } from '~/shared/ui/classes'
import { readableTextColor } from '~/shared/ui/readableTextColor'
import { TwinkleOverlay } from './TwinkleOverlay'

/**
 * All four are required strings; an empty name or colour means that none is chosen yet.
 */
type Look = Record<'workspaceName' | 'logoUrl' | 'primaryColor' | 'secondaryColor', string>

type Props = {
  data: Look
  /** A logo is on its way. */
  isDrawing: boolean
}

/**
 * Shared by the grey bars that stand for text in the cards; each adds its own width.
 */
const line = 'h-2 rounded-full bg-muted'

/** How the workspace will look: its name, mark and colours on a small Home. Narrow windows show the top of it alone. */
export function WorkspacePreview({ data, isDrawing }: Props) {
  const { t } = useTranslation('onboarding')
  // A name of spaces alone counts as blank here, so the label, the tile and the header all get the
  // same replacement.
  const name = data.workspaceName.trim() || t('preview.name', 'Your workspace')
  // This fallback is a CSS expression that only the browser resolves. The button's text colour is
  // therefore worked out from data.primaryColor or a fixed hex value, not from main.
  const main = data.primaryColor || 'hsl(var(--primary))'
  // Falls back to main, not to a colour of its own: with primaryColor "#112233" and no second
  // colour, both dots and all card stripes are "#112233".
  const second = data.secondaryColor || main
  return (
    <figure
      aria-label={t('preview.label', 'Preview of {{name}}', { name })}
      className="overflow-hidden rounded-lg bg-frame shadow-sm ring-1 ring-foreground/10 lg:rounded-xl lg:shadow-lg"
    >
      <div className="on-ink flex h-12 items-center gap-2.5 px-3 text-sm font-medium lg:h-14 lg:px-4">
        <span className="relative flex">
          <AppIconTile name={name} logoUrl={data.logoUrl} size={28} />
          <TwinkleOverlay active={isDrawing} />
        </span>
        <span className="min-w-0 flex-1 truncate">{inLine(name)}</span>
        {[main, second].map((color, index) => (
          <span key={index} style={{ background: color }} className="size-4 rounded-full ring-1 ring-white/20" />
        ))}
      </div>
      <div className="hidden h-96 lg:flex">
        <div className="flex w-12 flex-col items-center gap-3 pt-2">
          {[0, 1, 2, 3, 4].map((entry) => (
            <span
              key={entry}
              style={entry === 0 ? { background: main } : undefined}
              className={classes('size-6 rounded-md', entry > 0 && 'bg-white/10')}
            />
          ))}
        </div>
        <div className="flex-1 rounded-ss-lg bg-background p-6">
          <p className="heading text-2xl">{t('preview.greeting', 'Good morning')}</p>
          <div className="mt-5 flex gap-2">
            <span
              style={{ background: main, color: readableTextColor(data.primaryColor || '#2843dc') }}
              className="flex h-8 items-center rounded-md px-3 text-sm font-medium"
            >
              {t('preview.create', 'New Design')}
            </span>
            <span className="h-8 w-24 rounded-md border bg-card" />
          </div>
          <div className="mt-6 grid grid-cols-2 gap-3">
            {[0, 1, 2, 3].map((card) => (
              <div key={card} className="grid gap-2.5 rounded-lg border bg-card p-4">
                <span style={{ background: card % 2 ? second : main }} className="h-2 w-8 rounded-full" />
                <span className={classes(line, 'w-4/5')} />
                <span className={classes(line, 'w-1/2')} />
              </div>
            ))}
          </div>
        </div>
      </div>
    </figure>
  )
}
