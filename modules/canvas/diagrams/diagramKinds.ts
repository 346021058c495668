import { type Text, text } from '~/packages/core/text'
import {
  chevrons,
  comparison,
  cycle,
  type DiagramLayout,
  funnel,
  hierarchy,
  linearProcess,
  orgChart,
  pyramid,
  swot,
  timeline,
  venn,
  verticalProcess,
} from './diagramLayouts'
import { diagramPictures as pictures, type DrawPicture } from './diagramPictures'

export type DiagramKind = { id: string; name: Text; layout: DiagramLayout; picture: DrawPicture }

export const diagramKinds: DiagramKind[] = [
  {
    id: 'process',
    name: text('editor:diagram.process', 'Process'),
    layout: linearProcess,
    picture: pictures.linearPicture,
  },
  {
    id: 'chevron',
    name: text('editor:diagram.chevron', 'Chevrons'),
    layout: chevrons,
    picture: pictures.chevronPicture,
  },
  {
    id: 'timeline',
    name: text('editor:diagram.timeline', 'Timeline'),
    layout: timeline,
    picture: pictures.timelinePicture,
  },
  {
    id: 'steps',
    name: text('editor:diagram.steps', 'Steps'),
    layout: verticalProcess,
    picture: pictures.verticalPicture,
  },
  { id: 'org', name: text('editor:diagram.org', 'Org chart'), layout: orgChart, picture: pictures.orgPicture },
  {
    id: 'hierarchy',
    name: text('editor:diagram.hierarchy', 'Hierarchy'),
    layout: hierarchy,
    picture: pictures.hierarchyPicture,
  },
  { id: 'cycle', name: text('editor:diagram.cycle', 'Cycle'), layout: cycle, picture: pictures.cyclePicture },
  { id: 'funnel', name: text('editor:diagram.funnel', 'Funnel'), layout: funnel, picture: pictures.funnelPicture },
  { id: 'pyramid', name: text('editor:diagram.pyramid', 'Pyramid'), layout: pyramid, picture: pictures.pyramidPicture },
  { id: 'venn', name: text('editor:diagram.venn', 'Venn diagram'), layout: venn, picture: pictures.vennPicture },
  { id: 'swot', name: text('editor:diagram.swot', 'SWOT'), layout: swot, picture: pictures.swotPicture },
  {
    id: 'comparison',
    name: text('editor:diagram.comparison', 'Comparison'),
    layout: comparison,
    picture: pictures.comparisonPicture,
  },
]
