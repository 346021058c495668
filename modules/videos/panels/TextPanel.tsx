/*
 * Offers three ready-made texts and a button that hands a request to the assistant. A click or a
 * drop builds a clip from the chosen entry, the size and kind of the film and the font of the
 * brand, adds it through addText and passes the result to beginText. The entries differ only in
 * data, so another one can be added to the table without touching the panel.
 */
import { Sparkles } from 'lucide-react'
import { textClip } from '~/modules/videos/model/addCommands'
import { sampleWords } from '~/modules/videos/placeholders/sampleTexts'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { addText, beginText } from '~/modules/videos/stage/addText'
import type { TimelinePlace } from '~/modules/videos/screen/useTakeFiles'
import { useTrackNames } from '~/modules/videos/screen/useTrackNames'
import { fontStack } from '~/packages/core/documents/webFonts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { carry } from '~/shared/drawing/panels/carrying'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { weightIn } from '~/shared/fonts/fontWeights'
import { Button } from '~/shared/ui/Button'

/** Their sizes are shares of the height of the film. */
const kinds = [
  {
    label: text('videos:text.addTitle', 'Add a title'),
    words: sampleWords.title,
    share: 0.11,
    weight: '700',
    role: 'heading',
    look: 'text-xl font-semibold',
  },
  {
    label: text('videos:text.addSubtitle', 'Add a subtitle'),
    words: sampleWords.subtitle,
    share: 0.065,
    weight: '600',
    role: 'heading',
    look: 'text-lg font-medium',
  },
  {
    label: text('videos:text.addText', 'Add a line of text'),
    words: sampleWords.line,
    share: 0.045,
    weight: '400',
    role: 'body',
    look: 'text-sm',
  },
] as const

export function TextPanel() {
  const { t } = useTranslation('videos')
  const editor = useFilmEditor()
  const { content, player, question, workspaceId } = editor
  const { data: brand } = useBrandFonts(workspaceId)
  const names = useTrackNames()
  return (
    <div className="grid gap-2 px-4 pb-4">
      {kinds.map(({ label, words, share, weight, role, look }) => {
        // Without a place, as on a click, the text starts at the playhead. A drop passes the time
        // at which it fell.
        const add = ({ at = player.time.get() }: TimelinePlace = {}) => {
          const film = content.get()
          // Undefined while the brand is loading or when it has no font for this role. The weight
          // of the entry is then used as it is and no fontFamily is set; otherwise weightIn
          // settles the weight for that font.
          const family = brand?.roles[role]
          // The size is taken from the shorter side, so a film of 1920 by 1080 and one of 1080 by
          // 1920 both get a title of 1080 × 0.11 = 118.8, rounded to 119.
          const clip = textClip(t(words.key, words.english), t('track.text', 'Text'), {
            fontSize: Math.round(Math.min(film.resolution.width, film.resolution.height) * share),
            // Slides are light at first.
            color: film.slides ? '#1f2937' : '#ffffff',
            fontWeight: family ? weightIn(family, weight) : weight,
            ...(family && { fontFamily: fontStack([family]) }),
          })
          // The changed film goes to beginText together with the editor, not straight to run as in
          // PlaceholdersPanel.
          beginText(editor, addText(film, clip, at, names), true)
        }
        return (
          <button
            key={label.key}
            type="button"
            draggable
            onDragStart={(event) => carry(event, (place) => add(place as TimelinePlace))}
            onClick={() => add()}
            className={`flex min-h-11 items-center rounded-md border bg-card px-3 text-start hover:bg-hover ${look}`}
          >
            {t(label.key, label.english)}
          </button>
        )
      })}
      <Button
        icon={Sparkles}
        onClick={() => {
          // Set before the panel is opened, so the request is already waiting when the assistant
          // appears.
          question.set(
            t(
              'text.askRequest',
              'Write me some text for my video. Suggest titles, lower thirds, call-to-action lines, and on-screen copy ideas that would work well.',
            ),
          )
          // Has to match the id given in assistant.panel.ts.
          openPanel('assistant')
        }}
      >
        {t('text.ask', 'Write me some text')}
      </Button>
    </div>
  )
}
