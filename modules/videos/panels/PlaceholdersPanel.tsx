/*
 * Lists the placeholders of a workspace and ties them to clips of the film. Clicking or dragging a
 * placeholder builds a new clip that carries a link made of a kind and a tag, while the two lists
 * below let an existing clip be unlinked or connected. Changes to the film start from the film
 * held in content at that moment and are handed to run. The kind worked out from a placeholder
 * decides its icon, the sort of clip that is built and which clips it can be connected to.
 */
import { Braces, Copy, Image, Link2, Link2Off, Type } from 'lucide-react'
import type { ReactNode } from 'react'
import { addOver, shapeClip, textClip } from '~/modules/videos/model/addCommands'
import { changeClip } from '~/modules/videos/model/clipCommands'
import { clipsOf, type VideoClip } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import type { TimelinePlace } from '~/modules/videos/screen/useTakeFiles'
import { useTrackNames } from '~/modules/videos/screen/useTrackNames'
import { addText } from '~/modules/videos/stage/addText'
import { ClipThumbnail } from '~/modules/videos/timeline/ClipThumbnail'
import { fontStack } from '~/packages/core/documents/webFonts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { type BrandPlaceholder, kindOfField } from '~/shared/brand/placeholders'
import { useWorkspacePlaceholders } from '~/shared/brand/usePlaceholders'
import { carry } from '~/shared/drawing/panels/carrying'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import { useObservable } from '~/shared/editor/observable'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { ActionCardButton } from '~/shared/ui/ActionCardButton'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'

/**
 * Looked up by source_type. The table is typed for any string, so a lookup can miss, and the
 * subtitle below then shows the raw source_type instead.
 */
const sources: Record<string, Text> = {
  free_input: text('videos:placeholder.freeInput', 'Filled in by each person'),
  user_profile: text('videos:placeholder.profile', 'From the profile'),
  brand_asset: text('videos:placeholder.brand', 'From the brand'),
}

/**
 * Knows two looks: 'text' gets the letter, and whatever else comes in, be it a video, a color or
 * null, gets the picture.
 */
function KindIcon({ kind, size }: { kind: string | null; size: number }) {
  const look = { size, className: 'shrink-0 text-muted-foreground', 'aria-hidden': true }
  return kind === 'text' ? <Type {...look} /> : <Image {...look} />
}

/** What shows it: words, a picture, a film, or a shape in its color. */
function clipKindOf(placeholder: BrandPlaceholder): 'text' | 'image' | 'video' | 'color' {
  // Folds the kinds of field into four. A logo counts as an image, video and color stay as they
  // are, and a kind not named here becomes text, so a new kind of field is treated as words until
  // it is added.
  const kind = kindOfField(placeholder)
  return kind === 'image' || kind === 'logo' ? 'image' : kind === 'video' || kind === 'color' ? kind : 'text'
}

/** The name under which a text holds it. */
const tagOf = ({ variable_key, name }: BrandPlaceholder): string =>
  variable_key || name.trim().toLowerCase().replace(/\W+/g, '_')
/**
 * The token that stands in the words of a text clip and that the copy button hands out. Without a
 * variable_key, the name " Company Name! " is trimmed and lowered, each run of other characters
 * becomes one underscore, and the result is {{company_name_}}.
 */
const wrapped = (tag: string) => `{{${tag}}}`

const Heading = ({ children }: { children: ReactNode }) => (
  <h3 className="pt-4 pb-2 text-xs font-medium text-muted-foreground first:pt-0">{children}</h3>
)

/**
 * The kind is used for the icon alone, and not at all for an image clip, which shows its
 * thumbnail. The children are the action at the end of the row: unlink or connect.
 */
type RowProps = { clip: VideoClip; kind: string; label: string; onSelect: () => void; children: ReactNode }

function ClipRow({ clip, kind, label, onSelect, children }: RowProps) {
  // Each row watches the chosen id itself, so its thumbnail follows a choice made elsewhere in the
  // editor.
  const isChosen = useObservable(useFilmEditor().chosen) === clip.id
  return (
    <li className="flex h-9 items-center gap-1 rounded-sm ps-2 hover:bg-hover">
      <button
        type="button"
        onClick={onSelect}
        className="flex h-full min-w-0 flex-1 items-center gap-2 text-start text-sm"
      >
        {clip.type === 'image' ? (
          <span className="h-6 w-10 shrink-0">
            <ClipThumbnail clip={clip} selected={isChosen} />
          </span>
        ) : (
          <KindIcon kind={kind} size={14} />
        )}
        <span className="truncate">{label}</span>
      </button>
      {children}
    </li>
  )
}

/** Named places of the workspace, and the clips of the film that show one. */
export function PlaceholdersPanel() {
  const { t } = useTranslation('videos')
  const { content, chosen, player, workspaceId, run } = useFilmEditor()
  const { placeholders, isLoading } = useWorkspacePlaceholders(workspaceId)
  const { data: brand } = useBrandFonts(workspaceId)
  const names = useTrackNames()
  // Tracks of captions are dropped before clips are gathered, so a caption can be neither linked
  // nor chosen from here.
  const tracks = useObservable(content).tracks.filter(({ isCaptions }) => !isCaptions)
  // A clip that already has a link is listed whatever its type, so that a rectangle standing for a
  // picture can be unlinked. Without a link, only text and image clips qualify. Locked clips are
  // left out in both cases.
  const clips = clipsOf({ tracks }).filter(
    ({ type, locked, placeholder }) => (placeholder || type === 'text' || type === 'image') && !locked,
  )
  const linked = clips.filter((clip) => clip.placeholder)
  // These are text or image clips, and their menu offers the placeholders whose clip kind equals
  // the type of the clip. Placeholders for a video or a color therefore never show up in that
  // menu.
  const others = clips.filter((clip) => !clip.placeholder)
  // Has to stay below the hooks, because React needs the same hooks in the same order at each
  // render.
  if (isLoading) return <Skeleton rows={5} size="panel" />

  // The link holds the kind and the tag, not the id of the placeholder. Both insert and connect
  // build it here, so new and connected clips carry the same shape of link.
  const linkTo = (placeholder: BrandPlaceholder) => ({ kind: clipKindOf(placeholder), tag: tagOf(placeholder) })
  // A click passes no place and lands at the playhead; a drop brings its own time. The defaults
  // are worked out at each call, so the playhead is read at the click and not at the render.
  const insert = (placeholder: BrandPlaceholder, { at = player.time.get() }: TimelinePlace = {}) => {
    const film = content.get()
    const { kind, tag } = linkTo(placeholder)
    // Letters are 6% of the height of the film: 1080 gives 64.8, rounded to 65. Without a body
    // font of the brand the fontFamily key is left out altogether, rather than set to undefined.
    const look = {
      fontSize: Math.round(film.resolution.height * 0.06),
      ...(brand?.roles.body && { fontFamily: fontStack([brand.roles.body]) }),
    }
    // Words start as the token itself. An image, a video and a color all start as a grey
    // rectangle, and the link added below tells which of them it stands for.
    const clip =
      kind === 'text'
        ? textClip(wrapped(tag), placeholder.name, look)
        : shapeClip('rectangle', placeholder.name, '#9aa3b2', film.resolution)
    // Has to follow the same test as the clip above, since text goes in through addText and shapes
    // through addOver.
    const add = kind === 'text' ? addText : addOver
    // The link is put on the clip before it is added, so one run brings in both.
    run(add(film, { ...clip, placeholder: { kind, tag } }, at, names))
    goOnAtStage()
  }
  // Works in both directions. With a placeholder it writes the link; without one it sets the field
  // to undefined, which takes the link away. The label names the step accordingly. An unlinked
  // text or image clip moves to the other list, while an unlinked shape leaves the panel.
  const connect = (clip: VideoClip, placeholder?: BrandPlaceholder) => {
    const label = placeholder ? text('videos:step.connect', 'Connect') : text('videos:step.unlink', 'Unlink')
    run(changeClip(content.get(), clip.id, { placeholder: placeholder && linkTo(placeholder) }, label))
  }
  const copy = async (placeholder: BrandPlaceholder) => {
    const token = wrapped(tagOf(placeholder))
    await navigator.clipboard.writeText(token).catch(() => undefined)
    showToast({ title: t('editor:placeholdersPanel.copiedToken', 'Copied {{token}}', { token }) })
  }
  // Seeks a touch past the start, so the playhead stands inside the clip and not exactly on the
  // edge where the one before it may end.
  const choose = ({ id, startTime }: VideoClip) => {
    chosen.set(id)
    player.seek(startTime + 0.01)
  }
  // This return comes before the lists of clips, so they are not drawn either while the workspace
  // has no placeholders.
  if (placeholders.length === 0)
    return (
      <EmptyState
        size="panel"
        icon={Braces}
        title={t('placeholder.none', 'No placeholders yet')}
        text={t('placeholder.noneText', 'Create them in Brand Hub, and videos can show their values.')}
      />
    )
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <ul className="grid grid-cols-1 gap-2">
        {placeholders.map((placeholder) => {
          // A placeholder without a source_type reads as free_input.
          const source = sources[placeholder.source_type ?? 'free_input']
          return (
            <li key={placeholder.id} className="flex items-center gap-1">
              <ActionCardButton
                title={placeholder.name}
                subtitle={`${source ? t(source.key, source.english) : placeholder.source_type} · ${t('editor:placeholdersPanel.clickToAdd', 'Click to add')}`}
                iconBadge={<KindIcon kind={clipKindOf(placeholder)} size={16} />}
                onDragStart={(event) => carry(event, (place) => insert(placeholder, place as TimelinePlace))}
                onClick={() => insert(placeholder)}
              />
              <IconButton
                size="sm"
                icon={Copy}
                label={t('placeholder.copy', 'Copy {{token}}', { token: wrapped(tagOf(placeholder)) })}
                onClick={() => copy(placeholder)}
              />
            </li>
          )
        })}
      </ul>
      {linked.length > 0 && <Heading>{t('placeholder.linked', 'Connected clips')}</Heading>}
      <ul>
        {linked.map((clip) => (
          <ClipRow
            key={clip.id}
            clip={clip}
            kind={clip.placeholder?.kind ?? ''}
            label={clip.placeholder?.tag.replaceAll('_', ' ') ?? ''}
            onSelect={() => choose(clip)}
          >
            <IconButton
              size="sm"
              icon={Link2Off}
              label={t('editor:placeholdersPanel.unlink', 'Unlink')}
              onClick={() => connect(clip)}
            />
          </ClipRow>
        ))}
      </ul>
      {others.length > 0 && <Heading>{t('placeholder.others', 'Other clips')}</Heading>}
      <ul>
        {others.map((clip) => (
          <ClipRow
            key={clip.id}
            clip={clip}
            kind={clip.type}
            label={clip.text || clip.name || t('editor:placeholdersPanel.untitledClip', 'Untitled clip')}
            onSelect={() => choose(clip)}
          >
            <DropdownMenu
              align="end"
              entries={placeholders
                .filter((one) => clipKindOf(one) === clip.type)
                .map((one) => ({ label: one.name, onSelect: () => connect(clip, one) }))}
              trigger={<IconButton size="sm" icon={Link2} label={t('editor:placeholdersPanel.connect', 'Connect')} />}
            />
          </ClipRow>
        ))}
      </ul>
    </div>
  )
}
