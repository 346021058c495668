/*
 * Draws a radio group of movements in which a choice is shown as a small still picture of itself.
 * MovementChoice goes through movementKinds; for an entry, MovementPicture has the movement's
 * state worked out at three values of progress and turns them into SVG transforms through moment.
 * No choice is kept here: the current one comes in as value, and a new one goes out through
 * onChange. A radio that is already checked fires no change event, which is why a click on it
 * hands out the same value once more.
 */
import { useId } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  type AnimationKind,
  animationStartState,
  type AnimationState,
  interpolateAnimationState,
} from '~/shared/drawing/motion/animationState'
import { classes } from '~/shared/ui/classes'
import { movementKinds } from './movementKinds'

/** So much smaller than on the page. */
const share = 0.05
/** The moments that a small picture shows, from the first to the last, and where each stands. */
const moments = [
  [0.1, 11],
  [0.55, 27],
  [1, 45],
] as const

/**
 * Shifts are scaled down to the picture, so 100 on the page becomes 5 here, while angles and
 * scales are used as they are.
 */
function moment(state: Required<AnimationState>, x: number): string {
  // SVG has no depth, so a turn about an axis is drawn as a squeeze by its cosine: 60 degrees
  // gives half the size, 90 gives nothing.
  const turn = (degrees: number) => Math.cos((degrees * Math.PI) / 180)
  const parts = [
    `translate(${x + state.x * share} ${16 + state.y * share})`,
    `rotate(${state.rotation}) skewX(${state.skewX})`,
    `scale(${state.scaleX * turn(state.rotateY)} ${state.scaleY * turn(state.rotateX)})`,
  ]
  // SVG applies the last part to the square first, so it is scaled and turned about its own middle
  // before it is moved to its place.
  return parts.join(' ')
}

/** A movement as a small picture: how a square looks at three moments of it. */
function MovementPicture({ kind }: { kind: AnimationKind | 'none' }) {
  return (
    <svg viewBox="0 0 60 32" className="w-full" fill="currentColor" aria-hidden>
      {moments.map(([progress, x]) => {
        // Without a movement there is one square in the middle. The other two moments give false,
        // which React draws as nothing.
        if (kind === 'none') return progress === 1 && <rect key={x} x={23} y={9} width={14} height={14} rx={2} />
        const state = interpolateAnimationState(animationStartState(kind), { x: 0, y: 0 }, progress)
        // No filter is set at zero, and a blur of 16 becomes 2 pixels to suit the small size.
        const blur = state.blur > 0 ? { filter: `blur(${state.blur / 8}px)` } : undefined
        // Opacity is lifted to the range from 0.2 to 1, so that a movement that starts unseen
        // still leaves a trace.
        return (
          <g key={x} transform={moment(state, x)} opacity={0.2 + state.opacity * 0.8} style={blur}>
            <rect x={-7} y={-7} width={14} height={14} rx={2} />
          </g>
        )
      })}
    </svg>
  )
}

type Props = {
  label: string
  /** Nothing while the chosen elements differ. */
  value: AnimationKind | 'none' | undefined
  disabled?: boolean
  onChange: (kind: AnimationKind | 'none') => void
}

/** Movements by their small pictures. */
export function MovementChoice({ label, value, disabled, onChange }: Props) {
  const { t } = useTranslation('editor')
  // Ties the radios of one fieldset together and keeps two such groups in the same document apart.
  const name = useId()
  return (
    <fieldset disabled={disabled} className="grid min-w-0 grid-cols-3 gap-1.5 disabled:opacity-50">
      <legend className="pb-1.5 text-xs text-muted-foreground">{label}</legend>
      {Object.entries(movementKinds).map(([kind, words]) => (
        <label
          key={kind}
          className={classes(
            'grid cursor-pointer gap-0.5 rounded-md bg-muted px-1 py-1.5 text-center text-2xs text-muted-foreground hover:text-foreground has-focus-visible:ring-2 has-focus-visible:ring-ring',
            value === kind && 'bg-primary-soft text-primary-text ring-1 ring-primary',
          )}
        >
          <input
            type="radio"
            name={name}
            className="sr-only"
            checked={value === kind}
            // Chosen again it plays again.
            onClick={() => value === kind && onChange(value)}
            onChange={() => onChange(kind as AnimationKind)}
          />
          <MovementPicture kind={kind as AnimationKind} />
          <span className="truncate">{t(words.key, words.english)}</span>
        </label>
      ))}
    </fieldset>
  )
}
