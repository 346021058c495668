/*
 * Draws a small button in a person's colour with their avatar, name and page, and hands the click
 * to its parent. It keeps no state of its own.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Colleague } from '~/shared/editor/together/Colleagues'
import { Avatar } from '~/shared/ui/Avatar'

type Props = { collaborator: Pick<Colleague, 'name' | 'color' | 'avatar'>; pageName: string; onClick: () => void }

/** Somebody who is on another page; a click goes along with them. */
export function CollaboratorPill({ collaborator: { name, color, avatar }, pageName, onClick }: Props) {
  const { t } = useTranslation('editor')
  // Name and page are cut off when they are long, so the full sentence serves both as tooltip and
  // as the label for screen readers.
  const title = t('collaboration.collaboratorPill.title', '{{name}} — on {{pageName}}. Click to follow.', {
    name,
    pageName,
  })
  // The colour is mixed at 9% into the card colour for the background and at 25% into transparent
  // for the border, so it tints the button in any theme.
  return (
    <button
      type="button"
      title={title}
      aria-label={title}
      onClick={onClick}
      style={{
        backgroundColor: `color-mix(in srgb, ${color} 9%, hsl(var(--card)))`,
        borderColor: `color-mix(in srgb, ${color} 25%, transparent)`,
      }}
      className="touch-target pointer-events-auto relative flex h-8 max-w-[200px] animate-pop items-center gap-1.5 rounded-full border ps-1 pe-3 text-xs shadow-sm"
    >
      <span className="flex rounded-full" style={{ boxShadow: `0 0 0 2px ${color}` }}>
        <Avatar name={name} url={avatar} size={20} />
      </span>
      <span className="max-w-20 truncate font-medium" style={{ color }}>
        {name}
      </span>
      <span className="max-w-[60px] truncate text-muted-foreground">{pageName}</span>
    </button>
  )
}
