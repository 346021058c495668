/*
 * Holds the help articles about sheets as plain data: words to recognise a question by, an answer
 * with light markup, and a link to the place where the task begins. Titles, answers and link
 * labels go through text() with a key and English words, so a changed key parts an article from
 * what is stored under the old one. The blank lines inside the longer answers belong to the text,
 * and indenting them would change it.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * The patterns ignore case and ask for whole words: "protected" matches, "protecting" does not.
 * Where two words are needed, their order counts. Protection has one pattern for each order, while
 * importing has only one: "import a csv" matches, "csv import" does not. Patterns may overlap:
 * "protect a sheet" fits the first article as well as the second. None has the g flag, so a
 * pattern keeps no position between two tests.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'calculate-in-sheet',
    order: 130,
    topic: 'create',
    title: text('help:sheet.title', 'Calculate in a sheet'),
    patterns: [/\b(spreadsheets?|sheets?|workbooks?|formulas?)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:sheet.answer',
      `Open **Create** and choose **Sheet**. A formula begins with **=**: type \`=su\`, take **SUM** from the list, and drag over the cells that it should add up.

Drag the square at the corner of a cell to fill its formula down. A part with a **$** in front stays as it is. If a cell shows an error such as #DIV/0!, point at it to read why.

Colleagues can write in the same sheet at the same time, and each of you undoes only your own steps.`,
    ),
    actions: [{ label: text('help:sheet.open', 'New sheet'), href: '/create/sheet' }],
  },
  {
    id: 'protect-sheet',
    order: 131,
    topic: 'create',
    title: text('help:protectSheet.title', 'Protect a sheet from changes'),
    patterns: [
      /\b(protect(ed|ion)?|locked?)\b.*\b(sheets?|cells?)\b/i,
      /\b(sheets?|cells?)\b.*\b(protect(ed|ion)?|locked?)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:protectSheet.answer',
      'Open the menu on the sheet’s tab at the bottom and choose **Protect sheet**. Everybody can still read and copy. To change something, choose **Switch protection off** in the same menu.',
    ),
    actions: [{ label: text('help:protectSheet.open', 'Open sheets'), href: '/create/projects?kind=sheet' }],
  },
  {
    id: 'import-table',
    order: 132,
    topic: 'create',
    title: text('help:importTable.title', 'Import a table, and export it'),
    patterns: [/\b(import|open|export|save)\b.*\b(excel|xlsx|csv|ods|google sheets?|tables?|spreadsheets?)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:importTable.answer',
      `Drop a file on a sheet, or open the menu of its name and choose **Import…**. You see the first rows and what can’t be imported, and choose where it goes. A Google sheet is imported by its link.

**Export** makes a spreadsheet, a PDF or a CSV file of all sheets, one of them, or the cells that you have selected.`,
    ),
    actions: [{ label: text('help:importTable.open', 'New sheet'), href: '/create/sheet' }],
  },
  {
    id: 'understand-table',
    order: 133,
    topic: 'create',
    title: text('help:understandTable.title', 'Sort, chart and summarize a table'),
    patterns: [/\b(sort|charts?|diagrams?|pivot|summari[sz]e)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:understandTable.answer',
      `Click into a column and choose **Sort** above the cells. Headings stay on top.

Select two columns and choose **Insert chart**: the chart follows its cells. **Pivot table** makes a sheet that adds up and counts by the fields you drag into it. With **Ask AI** you can ask questions about the selected cells.`,
    ),
    actions: [{ label: text('help:understandTable.open', 'Open sheets'), href: '/create/projects?kind=sheet' }],
  },
]
