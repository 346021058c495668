/*
 * Draws the product on a table in three layers: sun and table at the back, the screen in the
 * middle, the vessels in front. The order of the elements makes the layers, so moving one changes
 * what covers what.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Screen } from '~/modules/site/services/frame/Screen'
import { Vessel } from '~/modules/site/services/frame/Vessel'

/**
 * Both drawings share these settings, so that the vessels in one stay on the table in the other.
 * `slice` fills the box and cuts off the rest, and `xMidYMax` keeps the middle and the bottom: a
 * box of 720 by 520 shows x from 360 to 1080. That is why the vessels move inwards on narrow
 * screens.
 */
const drawing = {
  viewBox: '0 0 1440 520',
  preserveAspectRatio: 'xMidYMax slice',
  className: 'absolute inset-0 size-full',
  'aria-hidden': true,
} as const

/** The product on a table, among the vessels of the sample company. By night the sun is the moon. */
export function HomeScene() {
  const { t } = useTranslation('site')
  // One text serves both screens, since the width of the window hides one or the other.
  const alt = t('hero.screen', 'Home of the sample company: meetings, deals and tasks of today')
  return (
    <div className="scene relative h-105 overflow-hidden bg-(--sky) lg:h-130">
      <svg {...drawing}>
        <circle cx="1128" cy="280" r="262" fill="var(--sun)" />
        <rect y="456" width="1440" height="64" fill="var(--table)" />
      </svg>
      <div className="absolute inset-x-0 top-12 mx-auto h-102 w-265 max-w-[74%] overflow-hidden rounded-t-lg shadow-lg max-md:hidden">
        <Screen name="home" alt={alt} isFirst />
      </div>
      <div className="absolute inset-x-0 top-6 mx-auto h-90 w-60 overflow-hidden rounded-t-xl border-4 border-b-0 border-frame shadow-lg md:hidden">
        <Screen name="home-phone" alt={alt} isPhone isFirst />
      </div>
      <svg {...drawing}>
        <g className="max-md:translate-x-84">
          <Vessel shape="vase" x={-22} y={111} size={1.62} fill="#33483f" />
          <g className="max-md:hidden">
            <Vessel shape="cup" x={128} y={318.6} size={0.78} fill="#f4ead9" band="#d8572f" />
          </g>
        </g>
        <g className="max-md:-translate-x-94">
          <Vessel shape="jar" x={1194} y={201} size={1.22} fill="#f4ead9" band="#c8913a" />
          <Vessel shape="bowl" x={1316} y={302} size={0.86} fill="#31558c" />
        </g>
      </svg>
    </div>
  )
}
