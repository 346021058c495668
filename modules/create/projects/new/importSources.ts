import {
  Braces,
  FileText,
  FileType,
  Image,
  type LucideIcon,
  PenTool,
  Presentation,
  SquarePen,
  Table2,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import { sheetEndings, wordEndings } from '~/modules/exchange/services/importing/importTypes'

export type ImportSource = { id: string; icon: LucideIcon; label: Text; description: Text; accept: string }

/** Files from which a project can begin. */
export const importSources: ImportSource[] = [
  {
    id: 'pdf',
    icon: FileType,
    label: text('projects:sources.pdf', 'PDF'),
    description: text('projects:sources.pdfText', 'Its words and shapes can be changed'),
    accept: '.pdf',
  },
  {
    id: 'idml',
    icon: PenTool,
    label: text('projects:sources.idml', 'IDML'),
    description: text('projects:sources.idmlText', 'A layout, alone or as a ZIP with its images'),
    accept: '.idml,.zip,.indd',
  },
  {
    id: 'pptx',
    icon: Presentation,
    label: text('projects:sources.pptx', 'PowerPoint'),
    description: text('projects:sources.pptxText', 'A page for each slide'),
    accept: '.pptx',
  },
  {
    id: 'docx',
    icon: FileText,
    label: text('projects:sources.docx', 'Word'),
    description: text('projects:sources.docxText', 'Opens as a document'),
    accept: wordEndings,
  },
  {
    id: 'sheet',
    icon: Table2,
    label: text('projects:sources.sheet', 'Spreadsheet'),
    description: text('projects:sources.sheetText', 'XLSX, XLS, ODS, CSV or TSV'),
    accept: sheetEndings,
  },
  {
    id: 'svg',
    icon: SquarePen,
    label: text('projects:sources.svg', 'SVG'),
    description: text('projects:sources.svgText', 'A page for each artboard'),
    accept: '.svg',
  },
  {
    id: 'image',
    icon: Image,
    label: text('projects:sources.image', 'Image'),
    description: text('projects:sources.imageText', 'A page of its size'),
    accept: 'image/*',
  },
  {
    id: 'json',
    icon: Braces,
    label: text('projects:sources.json', 'JSON'),
    description: text('projects:sources.jsonText', 'Pages of a design as data'),
    accept: '.json',
  },
]
