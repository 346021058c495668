import { executeWorkspaceProxyRequest, type ProxyAnswer, type WorkspaceProxyRequest } from './dataProxy'
import type { Json } from './database.types'

type Request = WorkspaceProxyRequest

/** Reads like a query of the backend client; awaiting it sends it through the data proxy. */
export class WorkspaceQueryBuilder<T = Json[]> implements PromiseLike<ProxyAnswer<T>> {
  readonly request: Request

  constructor(table: string, workspaceId: string) {
    this.request = { table, operation: 'select', workspace_id: workspaceId }
  }

  private change(part: Partial<Request>): this {
    Object.assign(this.request, Object.fromEntries(Object.entries(part).filter(([, value]) => value !== undefined)))
    return this
  }

  private filter(column: string, operator: string, value: Json): this {
    return this.change({ filters: [...(this.request.filters ?? []), { column, operator, value }] })
  }

  /** After a change the columns say which of its rows to answer. */
  select(columns?: string, { count }: { count?: string } = {}): this {
    return this.change({ columns, count })
  }
  insert(data: Request['data'], { columns }: { columns?: string } = {}): this {
    return this.change({ operation: 'insert', data, columns })
  }
  update(data: Request['data'], { columns }: { columns?: string } = {}): this {
    return this.change({ operation: 'update', data, columns })
  }
  upsert(data: Request['data'], { onConflict, columns }: { onConflict?: string; columns?: string } = {}): this {
    return this.change({ operation: 'upsert', data, on_conflict: onConflict, columns })
  }
  delete(): this {
    return this.change({ operation: 'delete' })
  }

  eq(column: string, value: Json): this {
    return this.filter(column, 'eq', value)
  }
  neq(column: string, value: Json): this {
    return this.filter(column, 'neq', value)
  }
  gt(column: string, value: Json): this {
    return this.filter(column, 'gt', value)
  }
  gte(column: string, value: Json): this {
    return this.filter(column, 'gte', value)
  }
  lt(column: string, value: Json): this {
    return this.filter(column, 'lt', value)
  }
  lte(column: string, value: Json): this {
    return this.filter(column, 'lte', value)
  }
  like(column: string, value: string): this {
    return this.filter(column, 'like', value)
  }
  ilike(column: string, value: string): this {
    return this.filter(column, 'ilike', value)
  }
  is(column: string, value: boolean | null): this {
    return this.filter(column, 'is', value)
  }
  in(column: string, values: Json[]): this {
    return this.filter(column, 'in', values)
  }
  contains(column: string, value: Json): this {
    return this.filter(column, 'contains', value)
  }
  containedBy(column: string, value: Json): this {
    return this.filter(column, 'containedBy', value)
  }
  overlaps(column: string, value: Json): this {
    return this.filter(column, 'overlaps', value)
  }
  textSearch(column: string, value: string): this {
    return this.filter(column, 'textSearch', value)
  }
  not(column: string, operator: string, value: Json): this {
    return this.filter(column, 'not', { operator, value })
  }
  /** Alternatives in the backend's filter syntax: `status.eq.open,owner_id.is.null`. */
  or(alternatives: string): this {
    return this.filter('', 'or', alternatives)
  }

  match(values: { [column: string]: Json }): this {
    return this.change({ match: { ...this.request.match, ...values } })
  }
  order(column: string, { ascending = true, nullsFirst = false } = {}): this {
    return this.change({ order: [...(this.request.order ?? []), { column, ascending, nullsFirst }] })
  }
  limit(limit: number): this {
    return this.change({ limit })
  }
  /** Both ends included. */
  range(from: number, to: number): this {
    return this.change({ offset: from, limit: to - from + 1 })
  }
  single(): this {
    return this.change({ single: true })
  }
  maybeSingle(): this {
    return this.change({ maybe_single: true })
  }

  execute(): Promise<ProxyAnswer<T>> {
    return executeWorkspaceProxyRequest<T>(this.request)
  }
  // Awaiting a query is how it is sent.
  // oxlint-disable-next-line unicorn/no-thenable
  then<Good = ProxyAnswer<T>, Bad = never>(
    onAnswer?: ((answer: ProxyAnswer<T>) => Good | PromiseLike<Good>) | null,
    onFailure?: ((reason: unknown) => Bad | PromiseLike<Bad>) | null,
  ): Promise<Good | Bad> {
    return this.execute().then(onAnswer, onFailure)
  }
}

/** A table of a workspace, whose rights the data proxy checks. */
export function workspaceFrom<T = Json[]>(table: string, workspaceId: string): WorkspaceQueryBuilder<T> {
  return new WorkspaceQueryBuilder<T>(table, workspaceId)
}
