import {
  Clapperboard,
  FileText,
  Globe,
  type LucideIcon,
  Mail,
  PenTool,
  PictureInPicture2,
  Presentation,
  StickyNote,
  Table2,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

export type ProjectKind =
  | 'design'
  | 'presentation'
  | 'whiteboard'
  | 'document'
  | 'sheet'
  | 'website'
  | 'newsletter'
  | 'photo'
  | 'video'

/** What people call a project of each kind, in the order in which they stand everywhere. */
export const projectKinds: Record<ProjectKind, { one: Text; many: Text; icon: LucideIcon; tone: Tone }> = {
  design: {
    one: text('projects:kinds.design', 'Design'),
    many: text('projects:kinds.designs', 'Designs'),
    icon: PenTool,
    tone: 'purple',
  },
  presentation: {
    one: text('projects:kinds.presentation', 'Presentation'),
    many: text('projects:kinds.presentations', 'Presentations'),
    icon: Presentation,
    tone: 'orange',
  },
  whiteboard: {
    one: text('projects:kinds.whiteboard', 'Whiteboard'),
    many: text('projects:kinds.whiteboards', 'Whiteboards'),
    icon: StickyNote,
    tone: 'amber',
  },
  document: {
    one: text('projects:kinds.document', 'Document'),
    many: text('projects:kinds.documents', 'Documents'),
    icon: FileText,
    tone: 'blue',
  },
  sheet: {
    one: text('projects:kinds.sheet', 'Sheet'),
    many: text('projects:kinds.sheets', 'Sheets'),
    icon: Table2,
    tone: 'green',
  },
  website: {
    one: text('projects:kinds.website', 'Website'),
    many: text('projects:kinds.websites', 'Websites'),
    icon: Globe,
    tone: 'teal',
  },
  newsletter: {
    one: text('projects:kinds.newsletter', 'Newsletter'),
    many: text('projects:kinds.newsletters', 'Newsletters'),
    icon: Mail,
    tone: 'red',
  },
  photo: {
    one: text('projects:kinds.photo', 'Photo'),
    many: text('projects:kinds.photos', 'Photos'),
    icon: PictureInPicture2,
    tone: 'neutral',
  },
  video: {
    one: text('projects:kinds.video', 'Video'),
    many: text('projects:kinds.videos', 'Videos'),
    icon: Clapperboard,
    tone: 'pink',
  },
}

export const projectKindNames = Object.keys(projectKinds) as ProjectKind[]

/** Older rows and other programs call some kinds otherwise. */
const otherNames: Record<string, ProjectKind> = {
  slides: 'presentation',
  doc: 'document',
  spreadsheet: 'sheet',
  html: 'website',
  email: 'newsletter',
}

/** A kind that this version does not know is shown as a design. */
export const asProjectKind = (kind: string | null | undefined): ProjectKind =>
  projectKindNames.find((known) => known === kind) ?? otherNames[kind ?? ''] ?? 'design'

/** Whether projects of this kind open in the canvas editor. */
export const isOnCanvas = (kind: string): boolean => ['design', 'presentation', 'whiteboard'].includes(kind)

/** Outside of folders these begin as their author's alone, and all others open to the team. */
export const beginsPersonal = (kind: ProjectKind): boolean => kind === 'document' || kind === 'sheet'
