import {
  Circle,
  Frame,
  Group,
  Image,
  type LucideIcon,
  Square,
  Stamp,
  StickyNote,
  Table2,
  Type,
  Video,
  Workflow,
} from 'lucide-react'
import type { ElementType } from '~/shared/drawing/page/element'

/** How kinds of elements are shown in lists; the others as shapes. */
export const elementIcons: Partial<Record<ElementType, LucideIcon>> = {
  text: Type,
  image: Image,
  logo: Image,
  'clip-frame': Image,
  video: Video,
  rectangle: Square,
  circle: Circle,
  table: Table2,
  group: Group,
  sticky: StickyNote,
  section: Frame,
  frame: Frame,
  connector: Workflow,
  stamp: Stamp,
}
