/*
 * Draws one template as a picture with its length, its name and, for a draft, a tag. Pointing at
 * the card or focusing it sets isPlaying, which starts the query for the film if the template came
 * without one, and then tells the preview to play. A button laid over the whole card takes the
 * click and the pointer events, so the picture below needs no handlers. The menu comes after that
 * button in the markup and so lies on top of it.
 */
import { useQuery } from '@tanstack/react-query'
import { LayoutTemplate } from 'lucide-react'
import { useState } from 'react'
import type { VideoProject } from '~/modules/videos/model/film'
import { formatMinutesSeconds } from '~/modules/videos/model/timecode'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Tag } from '~/shared/ui/Tag'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { FilmPreview } from './FilmPreview'
import type { VideoTemplate } from './videoTemplates'
import { openVideoTemplate } from './videoTemplatesData'

type Props = { template: VideoTemplate; isBusy: boolean; menu: MenuEntry[]; onUse: () => void }

/** A template in its true proportions, which plays while it is pointed at. */
export function FilmTemplateCard({ template, isBusy, menu, onUse }: Props) {
  const { t } = useTranslation('videos')
  // Set by focus as well as by the pointer, so the film also plays for someone who moves by
  // keyboard.
  const [isPlaying, setPlaying] = useState(false)
  const { id, name, description, thumbnail_url, duration_ms, status, project_data } = template
  // An opened film counts as fresh for a minute, so pointing at the card again within that time
  // fetches nothing new.
  const wanted = { queryKey: ['video-template', id], queryFn: () => openVideoTemplate(id), staleTime: 60_000 }
  // Runs only while the card is pointed at or focused, so a long list doesn't open every template
  // at once.
  const { data: opened } = useQuery({ ...wanted, enabled: isPlaying && !project_data })
  // A film that came with the template is there at rest too, as a still picture. A fetched one is
  // dropped when pointing ends, and the thumbnail or the icon is seen again.
  const film = (project_data as VideoProject | null) ?? (isPlaying ? opened?.project : undefined)
  // For 1920 by 1080 this is about 1.78; the picture box gets its height from it before anything
  // has loaded.
  const ratio = template.resolution_width / template.resolution_height
  return (
    <li className="group relative min-w-0">
      <div className={isBusy ? 'animate-skeleton' : undefined}>
        <span
          className="relative block overflow-hidden rounded-sm bg-muted ring-1 ring-border ring-inset group-hover:ring-input"
          style={{ aspectRatio: ratio }}
        >
          {thumbnail_url ? (
            <img
              src={toRenderImageUrl(resolveMediaSrc(thumbnail_url), 320)}
              alt=""
              loading="lazy"
              draggable={false}
              className="size-full object-cover"
            />
          ) : (
            !film && (
              <span className="flex size-full items-center justify-center">
                <LayoutTemplate size={24} aria-hidden className="text-subtle-foreground" />
              </span>
            )
          )}
          {film && (
            <WhenSeen className="absolute inset-0">
              {() => <FilmPreview film={film} templateId={id} isPlaying={isPlaying} />}
            </WhenSeen>
          )}
          <span className="on-ink tnum absolute end-1 bottom-1 rounded-xs bg-frame/80 px-1 text-2xs text-foreground">
            {formatMinutesSeconds(duration_ms)}
          </span>
        </span>
        <span className="mt-1.5 flex items-center gap-1.5 text-xs">
          <span className="truncate">{name}</span>
          {status === 'draft' && <Tag>{t('templates:draft', 'Draft')}</Tag>}
        </span>
      </div>
      <button
        type="button"
        aria-label={t('templates.use', 'Use “{{name}}”', { name })}
        title={description}
        aria-busy={isBusy}
        disabled={isBusy}
        onClick={onUse}
        onPointerEnter={() => setPlaying(true)}
        onPointerLeave={() => setPlaying(false)}
        onFocus={() => setPlaying(true)}
        onBlur={() => setPlaying(false)}
        className="absolute inset-0 rounded-sm"
      />
      {menu.length > 1 && (
        <span className="absolute end-1 top-1 opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100">
          <MoreMenu size="sm" entries={menu} />
        </span>
      )}
    </li>
  )
}
