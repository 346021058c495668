import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { basename, dirname, join, resolve } from 'node:path'
import type { ChunkingContext, CodeSplittingGroup } from 'rolldown'
import { firstPlaces } from '../shared/nav/places.ts'
import { screens } from './earlyFiles.ts'

/** Parts for people who run the platform come apart: everybody else goes without them. */
const offer = /\b(?:place|section): '([\w ]+)'[^}]*?\bimport\('([^']+)'\)(?![^}]*\bminRole: 'operator')/gs
/** Each page shows the counts of these sections. A section's own panel comes with its pages. */
const placesOfFrame = [...firstPlaces.filter((place) => !/^home|panel$/.test(place)), 'home', 'catchUp', 'chat']

/** What draws nothing may be no `.tsx`. */
const sourceOf = (file: string) => (existsSync(`${file}.tsx`) ? `${file}.tsx` : `${file}.ts`)

/** What features show in these places: their parts, and the counts in a section. */
const partsIn = (places: string[]) =>
  ['modules', 'app/src']
    .flatMap((folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((path) => join(folder, path)))
    .filter((path) => path.endsWith('feature.tsx'))
    .flatMap((path) =>
      [...readFileSync(path, 'utf8').matchAll(offer)]
        .filter(([, place = '']) => places.includes(place))
        .map(([, , name = '']) => sourceOf(name.startsWith('~/') ? name.slice(2) : join(dirname(path), name))),
    )

/** What every page loads once it stands: parts that listen, and what lies beside it. */
const laterPlaces = ['listener', 'dock', 'panel end']

/** What people open first, by the files from which all else of it is imported. */
const beginnings = {
  door: ['modules/auth/signIn/LoginScreen.tsx'],
  frame: ['app/src/workspaceRoutes.tsx', ...partsIn(placesOfFrame), 'modules/mail/reading/news/MailCount.tsx'],
  home: ['app/src/home/ArrivalScreen.tsx', 'app/src/home/HomeScreen.tsx', ...partsIn(['home checklist'])],
  later: ['app/src/followLinks.ts', ...partsIn(laterPlaces)],
  /** What the chat and calls need as soon as something happens there. */
  talk: [
    'modules/chat/unread/MessageAlert.tsx',
    'modules/chat/huddles/Ring.tsx',
    'modules/chat/messages/sendMessage.ts',
  ],
  /** Its first page, without the tools of the editor. Phones send files by what imports need, too. */
  design: ['ProjectEntryRoute.tsx', 'ImportedProject.tsx'].map((file) => `modules/canvas/entry/${file}`),
  /** Little of the kit is needed to begin something. */
  create: ['modules/create/projects/start/CreateScreen.tsx'],
  lists: ['growth/contacts/ContactsScreen', 'growth/deals/DealsScreen', 'create/projects/ProjectsScreen'].map(
    (screen) => `modules/${screen}.tsx`,
  ),
}
type Beginning = keyof typeof beginnings

/** What Home shows, with its frame and what stands beside it. */
export const sourcesOfHome = (): string[] =>
  [...beginnings.frame, ...beginnings.home, ...partsIn(['dock'])].map((file) => resolve(file))

/** Packages and features hand on more than is used of them: the bundler itself knows what of it is needed. */
const isOwn = (id: string) => /\.tsx?$/.test(id) && !/node_modules|virtual:/.test(id)

/** All that comes along with some files, and with what that imports, as far as it counts. */
function broughtBy(starts: string[], context: ChunkingContext, counts = (_id: string) => true): Set<string> {
  const found = new Set<string>()
  const follow = (id: string) => {
    if (found.has(id) || !counts(id)) return
    found.add(id)
    context.getModuleInfo(id)?.importedIds.forEach(follow)
  }
  starts.forEach(follow)
  return found
}
const isNoPackage = (id: string) => !id.includes('node_modules')

const known = new Map<Beginning, Set<string>>()

function filesOf(beginning: Beginning, context: ChunkingContext): Set<string> {
  const files = beginnings[beginning].map((file) => resolve(file))
  // The documents for people outside are built at the same time, and have none of these files.
  const isThere = (id: string) => isNoPackage(id) && context.getModuleInfo(id) !== null
  const found = known.get(beginning) ?? broughtBy(files, context, isThere)
  if (found.size > 0) known.set(beginning, found)
  return found
}

/** Other pages use these too, and should not have to fetch a whole page for them. */
const isForMany = (id: string) => /[\\/](shared|packages|services|landing)[\\/]/.test(id) && !/[\\/]auth[\\/]/.test(id)

const pages = new Map<string, number[]>()

/** The numbers of the pages that import a file. What they fetch later finds the files that come a moment after each page. */
function pagesWith(id: string, context: ChunkingContext): number[] {
  if (pages.size === 0) {
    for (const [number, screen] of screens().entries())
      for (const file of broughtBy([screen], context, isNoPackage)) {
        const known = pages.get(file)
        if (known) known.push(number)
        else pages.set(file, [number])
      }
  }
  return pages.get(id) ?? []
}
/** So many that each page may as well have it. */
const many = 20

const queries = /@tanstack[\\/](react-query|query-core)/

/** Small, and editors need it at once, but none of what listens by it. */
const isForEditors = /[\\/]live[\\/]hubListeners\.ts$/

/** Each file arrives with what needs it first; what the door and the frame share is a file for both. */
function firstNeeded(id: string, context: ChunkingContext): string | null {
  if (queries.test(id)) return forVisitors('common')(id, context) === null ? 'common' : 'queries'
  const needs = (beginning: Beginning) => filesOf(beginning, context).has(id)
  if (needs('door')) return needs('frame') || isForMany(id) ? 'common' : 'door'
  if (needs('frame')) return 'frame'
  if (needs('home')) return isForMany(id) ? 'frame' : 'home'
  const isCommon = () =>
    isForEditors.test(id) || pagesWith(id, context).length >= many || nextNeeded(id, context) !== null
  return needs('later') && isCommon() ? 'frame' : null
}

/** Only pages that show something drawn need these, with what its template allows. */
const isDrawing = (id: string) => /[\\/](shared[\\/](drawing|fonts)|templates[\\/]rules)[\\/]/.test(id)

/** What knows the projects of editors. */
const isOfProjects = (id: string) =>
  /[\\/]shared[\\/]editor[\\/](projects|placeholders|thumbnails|versions|store)[\\/]/.test(id)

/** A few modules show these records, and most pages do without them. */
const isOfSome = (id: string) =>
  isOfProjects(id) ||
  /[\\/]shared[\\/](customers|products|stock|talks|tickets|mail|brand[\\/]uses|writing[\\/]document|flow[\\/]projects|recording[\\/]sound)[\\/]/.test(
    id,
  )

/** What the next ones share with many pages, beside what is there by then. */
function nextNeeded(id: string, context: ChunkingContext): string | null {
  if (!/[\\/](shared|packages)[\\/]/.test(id) || isDrawing(id) || isOfSome(id)) return null
  return (['design', 'create', 'lists'] as const).find((beginning) => filesOf(beginning, context).has(id)) ?? null
}

/**
 * What the same few editors draw and open projects with is one file for them, and no page gets more by it. What other sites
 * embed names files of all editors: together with these it would run before what it imports.
 */
function neededTogether(id: string, context: ChunkingContext): string | null {
  const isOfEditors = isOfProjects(id) || /[\\/]modules[\\/](canvas|create[\\/]services)[\\/](?!embed)/.test(id)
  if (!isDrawing(id) && !isOfEditors) return null
  if (filesOf('door', context).size === 0) return null
  const numbers = pagesWith(id, context)
  return numbers.length > 0 && numbers.length < many ? `pages-${numbers.join('-')}` : null
}

const iconImport = /\bimport \{([^}]+)\} from ['"]lucide-react['"]/g
/** Each line names one icon, by all names that it has. */
const iconList = readFileSync('node_modules/lucide-react/dist/esm/lucide-react.mjs', 'utf8').split('\n')

/** The files of the icons that some files show. */
function iconsIn(files: Iterable<string>, context: ChunkingContext): string[] {
  const imports = [...files].flatMap((file) => [...(context.getModuleInfo(file)?.code ?? '').matchAll(iconImport)])
  const names = new Set(imports.flatMap(([, list = '']) => list.match(/\w+/g) ?? []))
  const lines = iconList.filter((line) => line.match(/(?<=as )\w+/g)?.some((name) => names.has(name)))
  return lines.map((line) => basename(line.split("'")[1] ?? ''))
}

const allOffers = '\0virtual:features/all'
const firstIcons = new Set<string>()

/** The first pages show a third of all icons, and with what features offer every page has them. */
function firstIcon(id: string, context: ChunkingContext): string | null {
  if (firstIcons.size === 0) {
    const files = (Object.keys(beginnings) as Beginning[]).flatMap((beginning) => [...filesOf(beginning, context)])
    const offers = context.getModuleInfo(allOffers)?.importedIds ?? []
    for (const icon of iconsIn([...files, ...offers], context)) firstIcons.add(icon)
  }
  return firstIcons.has(basename(id)) ? 'icons' : null
}

/** The documents for people outside are built without the first pages. What speaks for somebody who is signed in comes apart. */
const forVisitors = (name: string) => (_: string, context: ChunkingContext) =>
  filesOf('door', context).size > 0 ? null : name

const large = 50_000
const knownLarge = new Map<string, boolean>()

/** The application's document brings its own packages, however large they are. */
function comesFirst(id: string, context: ChunkingContext): boolean {
  if (firstPackages.size === 0) firstPackages = broughtBy([resolve('app/index.html')], context)
  return firstPackages.has(id)
}
let firstPackages = new Set<string>()

/** Whoever loads it gets a large package with it, such as the one that writes PDF files. */
function bringsLarge(id: string, context: ChunkingContext): boolean {
  const before = knownLarge.get(id)
  if (before !== undefined || comesFirst(id, context)) return before ?? false
  knownLarge.set(id, false)
  const module = context.getModuleInfo(id)
  const is =
    (module?.code?.length ?? 0) > large || (module?.importedIds ?? []).some((next) => bringsLarge(next, context))
  knownLarge.set(id, is)
  return is
}

/** The page behind each kind of link for people outside. */
const visitorScreens = readdirSync('modules', { recursive: true, encoding: 'utf8' })
  .filter((path) => basename(path) === 'visitors.tsx')
  .map((path) => {
    const [, screen = ''] = /\bimport\('(.+?)'\)/.exec(readFileSync(join('modules', path), 'utf8')) ?? []
    return resolve('modules', dirname(path), `${screen}.tsx`)
  })
const visits = new Map<string, number>()

/** How many of them begin with a file. */
function visitsOf(id: string, context: ChunkingContext): number {
  if (visits.size === 0) {
    for (const screen of visitorScreens) {
      const found = broughtBy([screen], context, isOwn)
      for (const file of [...found, ...iconsIn(found, context)]) visits.set(file, (visits.get(file) ?? 0) + 1)
    }
  }
  return visits.get(id) ?? 0
}

const lightness = new Map<string, boolean>()

/** Whether a file is small, and brings nothing large along. */
function isLight(id: string, context: ChunkingContext): boolean {
  const known = lightness.get(id)
  if (known !== undefined) return known
  if (!isOwn(id)) return /[\\/](react|lucide-react|@tanstack)[\\/]/.test(id)
  lightness.set(id, true)
  const file = context.getModuleInfo(id)
  const isSmall = (file?.code?.length ?? 0) < 3000 && (file?.importedIds ?? []).every((one) => isLight(one, context))
  lightness.set(id, isSmall)
  return isSmall
}

const piece = 1500

/** So small that a page can bring it for others. */
const isPiece = (id: string, context: ChunkingContext) =>
  isLight(id, context) && (context.getModuleInfo(id)?.code?.length ?? 0) < piece

const isIcon = (id: string) => /lucide-react.*[\\/]icons[\\/]/.test(id)

/** Fields for phone numbers know all countries, and only some pages have one. */
const isPhone = (id: string) =>
  /(core[\\/](countries|states)|formatPhone|shapePhone|phoneNumbers|PhoneInput)\.tsx?$/.test(id)

/** What pages for people outside share is one file, so that each of them needs little more than its own. */
const visitorKit = (id: string, context: ChunkingContext) =>
  !isPhone(id) &&
  ((isIcon(id) ? visitsOf(basename(id), context) >= 4 : /@tanstack|lucide-react/.test(id)) ||
    visitsOf(id, context) >= (isPiece(id, context) ? 2 : 4))
    ? forVisitors('visitors')(id, context)
    : null

const talks = new Map<string, boolean>()

/** What calls and the chat share with their own pages, as far as it needs no other module. */
function isTalk(id: string, context: ChunkingContext): boolean {
  const known = talks.get(id)
  if (known !== undefined) return known
  if (!isOwn(id) || !/[\\/]modules[\\/]/.test(id)) return true
  const isTheirs = /[\\/]modules[\\/](chat|meetings)[\\/]/.test(id) && filesOf('talk', context).has(id)
  talks.set(id, isTheirs)
  const is = isTheirs && (context.getModuleInfo(id)?.importedIds ?? []).every((next) => isTalk(next, context))
  talks.set(id, is)
  return is
}

/** What every page fetches a moment after it stands comes in one file, and what some pages import themselves in another one. */
function laterNeeded(id: string, context: ChunkingContext): string | null {
  if (id === allOffers || /[\\/](feature\.tsx|installServiceWorker\.ts|killSwitch\.ts)$/.test(id)) return 'later'
  if (isPhone(id) || bringsLarge(id, context)) return null
  if (filesOf('later', context).has(id)) return pagesWith(id, context).length > 0 ? 'pieces' : 'later'
  return /[\\/]modules[\\/]/.test(id) && isTalk(id, context) && filesOf('talk', context).has(id) ? 'talk' : null
}

/**
 * On a phone each request waits longer than a small script takes: what is needed together comes in few files. The first
 * pages get theirs by name, so that they don't grow with what other pages share.
 */
export const sharedFiles: CodeSplittingGroup[] = [
  { name: 'start', tags: ['$initial'], priority: 5 },
  { debugName: 'visitors', name: visitorKit, minShareCount: 2, priority: 4.5 },
  {
    debugName: 'first pages',
    name: firstNeeded,
    test: (id) => isOwn(id) || queries.test(id),
    priority: 2,
  },
  {
    debugName: 'session',
    name: forVisitors('session'),
    test: /db[\\/](sessionStore|tokenClaims|routingRegion)\.ts$/,
    priority: 3,
  },
  {
    debugName: 'overlays',
    name: forVisitors('overlays'),
    test: /node_modules[\\/](@radix-ui|react-remove-scroll|react-style-singleton|use-callback-ref|use-sidecar|get-nonce)/,
    minShareCount: 2,
    priority: 3,
  },
  // Home has its greeting reworded, and needs no more of the kit for that.
  { name: 'assistant', test: /[\\/]packages[\\/]core[\\/]ai[\\/]/, priority: 2 },
  // Each editor says what is under way, and needs nothing of the assistant for that.
  { name: 'under way', test: /[\\/]workUnderWay\.ts$/, priority: 3 },
  { debugName: 'next pages', name: nextNeeded, test: isOwn, priority: 1 },
  // Before the pieces, or nearly every page would bring all of those. Each page would bring all of the kit a moment later if that held
  // what parts that listen need.
  {
    debugName: 'kit',
    name: (id, context) =>
      bringsLarge(id, context) || isOfSome(id) || filesOf('later', context).has(id) ? null : 'kit',
    test: /[\\/](shared(?![\\/](documents|drawing|fonts))|packages(?!.*(bodyParts|languageWritten|[\\/]rules[\\/]))|node_modules(?![\\/](brotli|@cantoo)))[\\/]/,
    minShareCount: 30,
    maxModuleSize: 5000,
  },
  // The film editor needs it, and nothing else of the pieces.
  { name: 'asset types', test: /[\\/]assetTypeOf\.ts$/ },
  // Where a company is at home is asked a moment after the first page.
  { name: 'countries', test: /[\\/]countr(ies|yOfWorkspace)\.ts$/, includeDependenciesRecursively: false, priority: 3 },
  // Mails write addresses, too, and need nothing else of what papers are drawn with.
  { name: 'addresses', test: /[\\/](addressLines|states)\.ts$/, includeDependenciesRecursively: false, priority: 3 },
  // Sheets follow links, and need nothing of what listens for calls and news.
  {
    name: 'followed links',
    test: /[\\/]hosts[\\/](openExternal|toInAppPath|servedPaths)\.ts$/,
    includeDependenciesRecursively: false,
    priority: 3,
  },
  { name: 'colours', test: /[\\/]brand(Theme|Rules)\.ts$/, includeDependenciesRecursively: false, priority: 3 },
  // They would take along what other pages need, too: those would have to fetch all of it.
  {
    debugName: 'later',
    name: laterNeeded,
    test: (id) => isOwn(id) || id === allOffers,
    includeDependenciesRecursively: false,
  },
  { debugName: 'icons', name: firstIcon, test: /lucide-react/, minShareCount: 2, priority: 3 },
  { name: 'other icons', test: /lucide-react/, minShareCount: 9, priority: 2 },
  // Larger than all of the kit, and few pages clean markup.
  { name: 'markup', test: /dompurify|[\\/]shared[\\/]markup[\\/](clean|html)/, priority: 3 },
  // What invoices, offers and letters are drawn with: no list needs it, and editors only their typefaces.
  { name: 'typefaces', test: /[\\/](webFonts|fontLoading)\.ts$/, priority: 2 },
  {
    name: 'fonts of the company',
    test: /[\\/](FontRegistry|resolveFallbackFont|fontWeights|(brand|workspace|visitor)Fonts)\.ts$/,
    includeDependenciesRecursively: false,
    priority: 2,
  },
  { debugName: 'editors', name: neededTogether, test: isOwn, includeDependenciesRecursively: false, priority: 1 },
  { name: 'documents', test: /[\\/]shared[\\/]documents[\\/]|bodyParts/, minShareCount: 3 },
]
