import { Layers, type LucideIcon, Shapes, Type, Upload } from 'lucide-react'
import type { ComponentType } from 'react'
import type { PanelTab } from '~/modules/canvas/editor/editorState'
import { type Text, text } from '~/packages/core/text'
import { ElementsPanel } from './ElementsPanel'
import { LayersPanel } from './LayersPanel'
import { TextPanel } from './TextPanel'
import { UploadsPanel } from './UploadsPanel'

export type PanelId = Exclude<PanelTab, 'closed'>

export type Panel = { id: PanelId; icon: LucideIcon; label: Text; Content: ComponentType; forViewers?: boolean }

export const panels: Panel[] = [
  { id: 'elements', icon: Shapes, label: text('editor:panels.elements', 'Elements'), Content: ElementsPanel },
  { id: 'text', icon: Type, label: text('editor:panels.text', 'Text'), Content: TextPanel },
  { id: 'uploads', icon: Upload, label: text('editor:panels.uploads', 'Uploads'), Content: UploadsPanel },
  { id: 'layers', icon: Layers, label: text('editor:panels.layers', 'Layers'), Content: LayersPanel, forViewers: true },
]
