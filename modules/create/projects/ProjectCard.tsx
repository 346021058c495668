import { Ellipsis } from 'lucide-react'
import type { DragEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { createPath, Link, useNavigation } from 'react-router'
import { prefetchDesign } from '~/modules/create/services/store/prefetchDesign'
import { useProjectAddress } from '~/shared/editor/projects/openProjectByType'
import { isOnCanvas, projectKinds } from '~/shared/editor/projects/projectKinds'
import { classes } from '~/shared/ui/classes'
import { Day } from '~/shared/ui/Day'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { TileTick } from '~/shared/ui/TileTick'
import { useLongPress } from '~/shared/ui/useLongPress'
import { FolderName } from '~/modules/create/projects/folders/FolderName'
import type { ListedProject } from '~/modules/create/services/projects/listedProject'
import { ProjectCardOverlay } from './ProjectCardOverlay'
import { TrashCountdownBadge } from './TrashCountdownBadge'
import { ProjectPicture } from '~/modules/create/services/projects/ProjectPicture'

type Props = {
  project: ListedProject
  menu: MenuEntry[]
  heading: 'h2' | 'h3'
  isDeleting: boolean
  /** Where several can be chosen, and dragged. */
  choice?: CardChoice
  /** Tells in which folder it lies, where the list looks through all of them. */
  hasFolder?: boolean
}

export type CardChoice = {
  isChosen: boolean
  /** Once some are chosen, a click chooses, too. */
  isChoosing: boolean
  onToggle: (isRange: boolean) => void
  /** Left out where the person may not move it. */
  onDrag?: (event: DragEvent) => void
}

/** A project by its picture. The whole card opens it. */
export function ProjectCard({ project, menu, heading: Heading, isDeleting, choice, hasFolder = false }: Props) {
  const { t } = useTranslation('projects')
  const addressOf = useProjectAddress()
  const { id, name, kind, is_template, folder_id, trashed_at, updated_at } = project
  const press = useLongPress(() => choice?.onToggle(false))
  const { one } = projectKinds[kind]
  const address = addressOf(id, kind)
  const next = useNavigation().location
  const isOpeningEditor = next !== undefined && createPath(next) === address
  return (
    <article className="group/tile group relative">
      <div inert={isDeleting || isOpeningEditor}>
        <div
          className={classes(
            'aspect-4/3 overflow-hidden rounded-lg border transition-shadow duration-fast group-hover:shadow-md',
            choice?.isChosen && 'ring-2 ring-primary',
          )}
        >
          <ProjectPicture {...project} />
        </div>
        <div className="h-13 pt-2">
          <Heading className="truncate text-sm font-medium">
            <Link
              to={address}
              draggable={choice?.onDrag && true}
              onDragStart={choice?.onDrag}
              {...press.handlers}
              onPointerDown={(event) => {
                press.handlers.onPointerDown(event)
                if (isOnCanvas(kind)) prefetchDesign(id)
              }}
              onClick={(event) => {
                if (!choice || (!choice.isChoosing && !event.shiftKey && !press.hasPressed.current)) return
                event.preventDefault()
                if (!press.hasPressed.current) choice.onToggle(event.shiftKey)
              }}
              className="rounded-lg after:absolute after:inset-0 after:rounded-lg"
            >
              {name}
            </Link>
          </Heading>
          <p className="flex gap-1.5 truncate text-xs text-muted-foreground">
            <span>{is_template ? t('kinds.template', 'Template') : t(one.key, one.english)}</span>
            <span aria-hidden>·</span>
            {trashed_at ? <TrashCountdownBadge trashedAt={trashed_at} /> : <Day value={updated_at} />}
            {hasFolder && folder_id && <FolderName id={folder_id} />}
          </p>
        </div>
        {choice && (
          <span className="absolute start-3 top-3 flex">
            <TileTick {...choice} label={t('files:choose', 'Choose {{name}}', { name })} />
          </span>
        )}
        {menu.length > 0 && <ProjectCardMenu name={name} menu={menu} />}
      </div>
      <ProjectCardOverlay isDeleting={isDeleting} isOpeningEditor={isOpeningEditor} />
    </article>
  )
}

/** Lies over the picture while the card is pointed at, and always where nothing can be pointed at. */
function ProjectCardMenu({ name, menu }: { name: string; menu: MenuEntry[] }) {
  const { t } = useTranslation('projects')
  return (
    <div className="absolute inset-e-2 top-2 origin-top-right rounded-md bg-popover/90 opacity-0 shadow-sm rtl:origin-top-left transition-opacity duration-fast group-focus-within:opacity-100 group-hover:opacity-100 has-data-[state=open]:opacity-100 pointer-coarse:scale-[1.125] pointer-coarse:opacity-100">
      <DropdownMenu
        entries={menu}
        trigger={<IconButton icon={Ellipsis} label={t('menuOf', 'More actions for {{name}}', { name })} />}
      />
    </div>
  )
}

/** In the place of a project that is on its way. */
export function ProjectCardSkeleton() {
  return (
    <div aria-hidden className="animate-skeleton">
      <div className="aspect-4/3 rounded-lg bg-muted" />
      <div className="h-13 pt-3">
        <div className="h-2.5 w-3/5 rounded-full bg-muted" />
        <div className="mt-2.5 h-2 w-2/5 rounded-full bg-muted" />
      </div>
    </div>
  )
}
