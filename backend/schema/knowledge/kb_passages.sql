-- What stands in the documents, in pieces that a search finds. The backend writes them; whoever may not open a document
-- gets none of its pieces.
create table if not exists kb_passages (
  id uuid primary key default gen_random_uuid(),
  document_id uuid not null,
  place int not null,
  body text not null
);
do $$ begin
  -- From before texts without spaces were found.
  if exists (select from pg_attrdef d join pg_attribute a on a.attrelid = d.adrelid and a.attnum = d.adnum
    where d.adrelid = 'kb_passages'::regclass and a.attname = 'words' and pg_get_expr(d.adbin, d.adrelid) not like '%said_words%') then
    alter table kb_passages drop column words;
  end if;
end $$;
alter table kb_passages add column if not exists words tsvector generated always as (internal.said_words(body)) stored;
call closed_table('kb_passages');
call reference('kb_passages', 'document_id', 'rag_indexed_documents', 'cascade');
call set_rule('kb_passages', 'select', 'document_id in (select id from rag_indexed_documents)');
create index if not exists kb_passages_words on kb_passages using gin (words) with (fastupdate = off);

/* Folders of the wiki whose pages are no part of any answer, with all that lies in them. */
create or replace function internal.folders_without_ai(workspace uuid) returns setof uuid
language sql stable security definer set search_path = public rows 20 as $$
  select internal.folders_in(variadic array(select id from knowledge_folders where workspace_id = workspace and exclude_from_ai))
$$;

/* The pages that may be given to an AI, of those that the caller may read. Whatever hands over the text of pages asks here. */
create or replace function pages_for_ai(p_workspace_id uuid) returns setof pages language sql stable as $$
  select * from pages where workspace_id = p_workspace_id and deleted_at is null
    and (folder_id in (select internal.folders_without_ai(p_workspace_id))) is not true
$$;

/* Which of some documents are pages that are kept out of AI by now. */
create or replace function documents_without_ai(p_workspace_id uuid, p_document_ids uuid[]) returns setof uuid language sql stable as $$
  select d.id from rag_indexed_documents d join pages p on p.id = internal.id_in(d.entity_id)
  where d.id = any (p_document_ids) and d.workspace_id = p_workspace_id and p.folder_id in (select internal.folders_without_ai(p_workspace_id))
$$;

/* The passages that answer a question best. Those with all of its words come first, then those with some. It looks past the
   row rules, which know no index for words, and asks the same of each document itself. With folders only what
   lies in them counts, whether they are of documents or of the wiki. What is kept out of AI never does. The backend asks for
   people outside. */
drop function if exists search_knowledge(uuid, text, int, boolean);
create or replace function search_knowledge(p_workspace_id uuid, p_question text, p_limit int default 8,
  p_is_for_everyone boolean default false, p_folder_ids uuid[] default null)
returns table (document_id uuid, entity_id text, entity_type text, title text, folder_id uuid, body text, score real)
language plpgsql stable security definer set search_path = public as $$
declare
  every_word tsquery := internal.asked_words(left(p_question, 1000));
  any_word tsquery := replace(every_word::text, ' & ', ' | ')::tsquery;
  wanted tsquery;
  inside uuid[] := case when p_folder_ids is not null then array(select internal.folders_in(variadic p_folder_ids)) end;
  nobody uuid := '00000000-0000-0000-0000-000000000000';
  kept_out uuid[] := array(
    select internal.folders_without_ai(p_workspace_id) union all select limited_folders(p_workspace_id) where p_is_for_everyone);
begin
  if numnode(every_word) = 0 or not (is_backend() and p_is_for_everyone) and p_workspace_id not in (select my_workspaces('knowledge')) then
    return;
  end if;
  foreach wanted in array array[every_word, any_word] loop
    return query
    with open as materialized (
      select d.id from rag_indexed_documents d
      where d.workspace_id = p_workspace_id
        and (inside is null or d.folder_id = any (inside) or d.entity_type = 'knowledge_page' and d.entity_id in (
          select p.id::text from pages p join knowledge_folders f on f.id = p.folder_id
          where f.id = any (inside) and f.deleted_at is null))
        and not exists (select from pages p where p.id = internal.id_in(d.entity_id) and p.folder_id = any (kept_out))
        and (not p_is_for_everyone or d.metadata ->> 'visibility' = 'all' and d.entity_type <> 'transcription' and d.metadata ->> 'is_restricted' is distinct from 'true'
          and (d.folder_id in (select limited_folders(p_workspace_id))) is not true
          and not exists (select from assets a where a.id = case d.entity_type when 'asset' then d.entity_id::uuid end
            and (a.state in ('deleted', 'obsolete') or coalesce(a.restrictions -> 'visible_to_groups', '[]') <> '[]'
              or a.folder_id in (select binned_folders(p_workspace_id)) or not internal.opens_folder(nobody, a.folder_id))))
        and d.entity_id not in (select my_closed_documents()) and d.id not in (select my_binned_documents())
        and (d.folder_id in (select my_closed_folders())) is not true
    ), said as materialized (
      -- Words that stand nearly everywhere tell little: some of their places are enough.
      select p.document_id, p.body, p.words from kb_passages p where p.words @@ wanted and p.document_id in (select id from open) limit 500
    ), fitting as (
      select * from said
      union all (select d.id, coalesce((select p.body from kb_passages p where p.document_id = d.id and place = 1), ''), internal.said_words(d.title)
        from rag_indexed_documents d
        where internal.said_words(d.title) @@ wanted and d.id in (select id from open) and d.id not in (select said.document_id from said) limit 100)
    )
    select d.id, d.entity_id, d.entity_type, d.title, d.folder_id, f.body, ts_rank_cd(f.words, any_word, 1)
    from fitting f join rag_indexed_documents d on d.id = f.document_id order by 7 desc, d.id limit least(p_limit, 50);
    if found then return; end if;
  end loop;
end $$;

/* The documents whose names come closest to a question, for when nothing in them does; without one the latest. */
create or replace function nearest_documents(p_workspace_id uuid, p_question text default '', p_limit int default 3)
returns table (document_id uuid, entity_id text, entity_type text, title text, score real) language sql stable as $$
  select id, entity_id, entity_type, title, word_similarity(title, left(p_question, 1000)) from rag_indexed_documents d
  where workspace_id = p_workspace_id and status = 'indexed' and title <> '' and not exists (
    select from pages p where p.id = internal.id_in(d.entity_id) and p.folder_id in (select internal.folders_without_ai(p_workspace_id)))
  order by 5 desc, created_at desc, id limit least(p_limit, 50)
$$;
