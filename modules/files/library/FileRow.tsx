/*
 * Draws a file as one line from the parts that FileTile exports, so clicking, choosing and
 * dragging work as they do on a tile. Tick box and menu stand beside the link, not in it, so that
 * using them does not open the file. On narrow screens the detail and then less room still is
 * saved by dropping the date first, while the name shrinks and is cut off.
 */
import { AiIndexStatusBadge } from '~/modules/files/services/AiIndexStatusBadge'
import { LifecycleStateBadge } from '~/modules/files/services/LifecycleStateBadge'
import { classes } from '~/shared/ui/classes'
import { Day } from '~/shared/ui/Day'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { FileLink, FilePicture, StarMark, TickBox, useFileDetail, type FileRowProps } from './FileTile'

/** A file as one line of the list. */
export function FileRow(props: FileRowProps) {
  const { file, picture, isChosen, menu } = props
  const detail = useFileDetail()
  // The h-12 is 48 pixels at the usual root font size, the height FileGrid reckons with for a row;
  // changing one without the other would shift the rows.
  return (
    <div
      className={classes(
        'group/tile -mx-2 flex h-12 items-center gap-3 border-b px-2 hover:bg-hover',
        isChosen && 'bg-primary-soft',
      )}
    >
      <TickBox {...props} />
      <FileLink
        {...props}
        className="ring-inset-focus flex h-full min-w-0 flex-1 select-none items-center gap-3 rounded-sm text-sm"
      >
        <span className="flex size-8 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted">
          <FilePicture file={file} picture={picture} isSmall />
        </span>
        <span className="flex min-w-0 flex-1 items-center gap-1.5 font-medium">
          <span className="min-w-0 truncate">{file.name}</span>
          <StarMark {...props} />
        </span>
        <AiIndexStatusBadge status={props.learned} />
        <LifecycleStateBadge state={file.state} />
        <span className="tnum hidden w-32 truncate text-muted-foreground sm:block">{detail(file)}</span>
        <span className="tnum hidden w-16 text-end text-muted-foreground md:block">
          <Day value={file.created_at} />
        </span>
      </FileLink>
      <MoreMenu size="sm" entries={menu} />
    </div>
  )
}
