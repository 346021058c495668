import { OverflowTabs } from './OverflowTabs'
import { ScrollingTabs } from './ScrollingTabs'
import type { TabsProps } from './tabParts'

type Props<Value extends string> = TabsProps<Value> & {
  /** What does not fit stands behind "More" in place of scrolling. */
  hasMore?: boolean
}

/** The bar alone: the page draws what belongs to the chosen value. */
export const Tabs = <Value extends string>({ hasMore, ...props }: Props<Value>) =>
  hasMore ? <OverflowTabs {...props} /> : <ScrollingTabs {...props} />
