-- Mail, as one mailbox holds it: what arrived, what was sent, and what is still being written.
create table if not exists mail_messages (
  id uuid primary key default gen_random_uuid(),
  mailbox_id uuid not null,
  thread_id uuid,
  -- What lies in a folder of one's own keeps its place here, and returns to it when that folder goes.
  folder text not null default 'drafts'
    check (folder in ('inbox', 'drafts', 'sent', 'scheduled', 'failed', 'archive', 'spam', 'trash')),
  custom_folder_id uuid,
  labels text[] not null default '{}',
  subject text not null default '',
  from_name text,
  from_address text,
  reply_to text,
  to_addresses jsonb not null default '[]',
  cc_addresses jsonb not null default '[]',
  bcc_addresses jsonb not null default '[]',
  body_text text,
  body_html text,
  body_preview text,
  received_at timestamptz not null default now(),
  sent_at timestamptz,
  is_read boolean not null default false,
  is_starred boolean not null default false,
  is_flagged boolean not null default false,
  is_draft boolean not null default false,
  is_outbound boolean not null default false,
  has_attachments boolean not null default false,
  attachment_count int not null default 0,
  message_id_header text,
  in_reply_to text,
  references_header text[],
  headers jsonb,
  focused boolean not null default true,
  ai_priority text,
  ai_category text,
  -- Somebody waits for an answer to it.
  wants_reply boolean not null default false,
  snoozed_until timestamptz,
  scheduled_at timestamptz,
  delivery_status text check (delivery_status in ('sending', 'delivered', 'failed')),
  failure_reason text,
  -- In whose history it is written down once it goes out.
  customers jsonb
);
-- When a server has taken it for all its recipients.
alter table mail_messages add column if not exists delivered_at timestamptz;
-- The draft that a sent mail was before: it is sent once, from however many windows.
alter table mail_messages add column if not exists draft_id uuid;
create unique index if not exists mail_messages_of_draft on mail_messages (draft_id) where draft_id is not null;
-- Who has answered it from another mailbox, for all who share this one. What they wrote stays with those who read that.
alter table mail_messages add column if not exists answered_at timestamptz, add column if not exists answered_by uuid;
call workspace_table('mail_messages', 'everyone');
-- What older programs write for "€" and quotation marks was kept as signs that nobody sees. "westernLetters" reads it in what arrives.
create or replace function internal.western_letters(words text) returns text language sql immutable as $$
  select translate(words,
    E'\u0080\u0082\u0083\u0084\u0085\u0086\u0087\u0088\u0089\u008a\u008b\u008c\u008e'
    '\u0091\u0092\u0093\u0094\u0095\u0096\u0097\u0098\u0099\u009a\u009b\u009c\u009e\u009f',
    '€‚ƒ„…†‡ˆ‰Š‹ŒŽ‘’“”•–—˜™š›œžŸ')
$$;
call once_in_pieces('mail_messages: western letters', 'mail_messages', $$
  update mail_messages set subject = internal.western_letters(subject), from_name = internal.western_letters(from_name),
    body_text = internal.western_letters(body_text), body_html = internal.western_letters(body_html), body_preview = internal.western_letters(body_preview)
  where id = any ($1) and not is_outbound and concat(subject, from_name, body_text, body_html) ~ '[\u0080-\u009f]'$$);
call once('mail_threads: western letters', $$
  update mail_threads set subject = internal.western_letters(subject) where subject ~ '[\u0080-\u009f]'$$);
-- What a mail shows came with it, or lies elsewhere.
call shows_files('mail_messages');
call reference('mail_messages', 'mailbox_id', 'mail_mailboxes', 'cascade');
call reference('mail_messages', 'thread_id', 'mail_threads');
call reference('mail_messages', 'custom_folder_id', 'mail_folders');
call no_reference('mail_messages', 'draft_id');
call allow_only('mail_messages', 'mailbox_id in (select my_mailbox_ids())');
-- Pages write drafts only. All else keeps what it says, and is moved by the procedures below. A draft among scheduled mail
-- would go out under whatever name it gives.
call set_rule('mail_messages', 'insert', rows_of('everyone', 'view') || $$ and is_draft and is_outbound and folder in ('drafts', 'trash')
  and mailbox_id in (select my_writing_mailbox_ids())$$);
call set_rule('mail_messages', 'update', rows_of('everyone', 'view') || $$ and is_draft and is_outbound and folder in ('drafts', 'trash')
  and mailbox_id in (select my_writing_mailbox_ids())$$);
call set_rule('mail_messages', 'delete', rows_of('everyone', 'view') || ' and is_draft and mailbox_id in (select my_writing_mailbox_ids())');

alter table mail_messages add column if not exists text_bytes int
  generated always as (coalesce(octet_length(body_html), 0) + coalesce(octet_length(body_text), 0)) stored;
create index if not exists mail_messages_size on mail_messages (mailbox_id) include (text_bytes);
create index if not exists mail_messages_list on mail_messages (mailbox_id, folder, received_at desc, id desc)
  where custom_folder_id is null and folder <> 'inbox';
create index if not exists mail_messages_inbox on mail_messages (mailbox_id, focused, received_at desc, id desc)
  where custom_folder_id is null and folder = 'inbox' and snoozed_until is null;
create index if not exists mail_messages_own_folder on mail_messages (custom_folder_id, received_at desc, id desc)
  where custom_folder_id is not null;
create index if not exists mail_messages_unread on mail_messages (mailbox_id, folder) where not is_read;
create index if not exists mail_messages_starred on mail_messages (mailbox_id, received_at desc, id desc) where is_starred;
create index if not exists mail_messages_snoozed on mail_messages (mailbox_id, snoozed_until) where snoozed_until is not null;
create index if not exists mail_messages_waiting on mail_messages (mailbox_id, received_at desc, id desc) where wants_reply;
create index if not exists mail_messages_labels on mail_messages using gin (labels) where labels <> '{}';
create index if not exists mail_messages_header on mail_messages (mailbox_id, message_id_header);
-- A server that got no answer brings the same mail again.
create unique index if not exists mail_messages_once on mail_messages (mailbox_id, message_id_header) where not is_outbound;

/* What a search looks through. */
create or replace function mail_words(m mail_messages) returns text language sql immutable as $$
  select lower(m.subject || ' ' || coalesce(m.from_name, '') || ' ' || coalesce(m.from_address, '') || ' '
    || m.to_addresses::text || ' ' || left(coalesce(m.body_text, ''), 2000))
$$;
create index if not exists mail_messages_words on mail_messages using gin (mail_words(mail_messages) gin_trgm_ops);

/* What a mail is about and who sends it, for lists that gather by words. */
create or replace function internal.mail_heading(m mail_messages) returns text language sql immutable as $$
  select lower(m.subject || ' ' || coalesce(m.from_name, '') || ' ' || coalesce(m.from_address, ''))
$$;
/* By which words lists find receipts and newsletters, in the languages of our users. Pages have the same ones in `mail.ts`. */
create or replace function internal.is_receipt(heading text) returns boolean language sql immutable as $$
  select heading ~ ('receipt|invoice|payment|order|kvittering|faktura|betaling|ordre|bestilling|kvitto|betalning|beställning|rechnung|'
    'quittung|zahlung|bestellung|facture|reçu|paiement|factura|recibo|fatura|pagamento|encomenda|fattura|ricevuta|ordine|'
    'factuur|bestelling|lasku|kuitti|tilaus|paragon|płatnoś|zamówieni|objednáv|narudžb|plaćanj|platb|naročil|τιμολόγι|απόδειξη|πληρωμή|'
    'παραγγελία|счет|счёт|оплат|заказ|рачун|плаћањ|fatur|ödeme|sipariş|hóa đơn|thanh toán|đơn hàng|kuitansi|pembayaran|'
    'pesanan|resit|請求|領収|注文|支払|发票|收据|订单|付款|영수증|청구|주문|결제|ใบเสร็จ|คำสั่งซื้อ|ชำระเงิน|חשבונית|קבלה|תשלום|הזמנה|فاتورة|إيصال|'
    'रसीद|भुगतान|ऑर्डर|রসিদ|পেমেন্ট|অর্ডার|(^| )(commande|pago|pedido|račun|чек)( |$)')
$$;
create or replace function internal.is_newsletter(heading text) returns boolean language sql immutable as $$
  select heading ~ ('newsletter|digest|update|nyhetsbrev|nyhedsbrev|nieuwsbrief|uutiskirje|boletín|bülten|bản tin|buletin|рассылк|билтен|'
    'ニュースレター|メルマガ|뉴스레터|จดหมายข่าว|ניוזלטר|نشرة')
$$;
-- One for each list of `internal.gathered_mail`, by the same conditions.
create index if not exists mail_messages_important on mail_messages (mailbox_id, received_at desc, id desc) where is_starred or ai_priority = 'high';
create index if not exists mail_messages_triage on mail_messages (mailbox_id, received_at desc, id desc)
  where folder = 'inbox' and custom_folder_id is null and snoozed_until is null and ai_priority is distinct from 'low';
drop index if exists mail_messages_newsletters;
create index if not exists mail_messages_news on mail_messages (mailbox_id, received_at desc, id desc)
  where not is_outbound and (ai_category = 'newsletter' or internal.is_newsletter(internal.mail_heading(mail_messages)));
drop index if exists mail_messages_receipts;
create index if not exists mail_messages_bills on mail_messages (mailbox_id, received_at desc, id desc)
  where internal.is_receipt(internal.mail_heading(mail_messages));

create table if not exists mail_attachments (
  id uuid primary key default gen_random_uuid(),
  message_id uuid not null,
  name text not null,
  type text,
  size_bytes bigint not null default 0,
  storage_path text not null,
  -- By this name the text shows a picture that came along.
  content_id text
);
call part_table('mail_attachments', 'message_id', 'mail_messages');
call set_rule('mail_attachments', 'insert', 'message_id in (select id from mail_messages where is_draft)');
call set_rule('mail_attachments', 'update', 'false');
call set_rule('mail_attachments', 'delete', 'message_id in (select id from mail_messages where is_draft)');
create index if not exists mail_attachments_path on mail_attachments (storage_path);

/* A message knows how many files it has; a file goes with the last message that has it. */
create or replace function keep_mail_files() returns trigger language plpgsql security definer set search_path = public as $$
declare names text[];
begin
  update mail_messages m set (attachment_count, has_attachments) = (
    select count(*), count(*) > 0 from mail_attachments a where a.message_id = m.id and a.content_id is null)
  where id in (select message_id from changed);
  if tg_op = 'DELETE' then
    select array_agg(distinct storage_path) into names from changed c
    where not exists (select from mail_attachments a where a.storage_path = c.storage_path)
      -- A draft can name any file. Only who has stored one takes it along.
      and exists (select from storage.objects o where o.bucket_id = 'mail_assets' and o.name = c.storage_path
        and o.owner_id is not distinct from c.created_by::text);
    if names is not null then
      perform internal.run_later('remove-files', jsonb_build_object('bucket', 'mail_assets', 'names', names));
    end if;
  end if;
  return null;
end $$;
-- A mail may be deleted while it still waits for the mail server.
call shows_files('internal.jobs', buckets => '{mail_assets}', asked => $$name in ('hand-over-mail', 'hand-over-campaign-mail')
  and run_at < 'infinity' and exists (select from outbox.messages m where m.id = (payload ->> 'id')::bigint
    and m.message -> 'attachments' @> jsonb_build_array(jsonb_build_object('path', $1)))$$);
create or replace trigger keep_added_mail_files after insert on mail_attachments
  referencing new table as changed for each statement execute function keep_mail_files();
create or replace trigger keep_removed_mail_files after delete on mail_attachments
  referencing old table as changed for each statement execute function keep_mail_files();

/*
 * That `m` is the newest message of its conversation for which the condition on `later` holds: lists show a conversation once.
 * Subqueries with a limit are asked row by row: a join would read the whole mailbox for the few rows that are wanted.
 */
create or replace function internal.newest_mail(condition text) returns text language sql immutable as $$
  select format($f$(select true from mail_messages later where later.thread_id = m.thread_id and later.mailbox_id = m.mailbox_id
    and %s and (later.received_at, later.id) > (m.received_at, m.id) limit 1) is null$f$, condition)
$$;

/* Lists that gather by themselves, as a condition on the mail that is called `m`; null for all others. */
create or replace function internal.gathered_mail(view text, m text default 'm') returns text language sql immutable as $$
  select format(case view
    when 'priority' then $f$%1$s.ai_priority = 'high' and %1$s.folder not in ('trash', 'spam')$f$
    when 'ai-important' then $f$(%1$s.is_starred or %1$s.ai_priority = 'high') and %1$s.folder = 'inbox' and %1$s.custom_folder_id is null
      and %1$s.snoozed_until is null$f$
    when 'triage' then $f$%1$s.folder = 'inbox' and %1$s.custom_folder_id is null and %1$s.snoozed_until is null
      and %1$s.ai_priority is distinct from 'low' and coalesce(%1$s.ai_category, '') !~ 'newsletter|notification|spam'$f$
    when 'ai-newsletters' then $f$not %1$s.is_outbound and (%1$s.ai_category = 'newsletter'
      or internal.is_newsletter(internal.mail_heading(%1$s))) and %1$s.folder not in ('trash', 'spam')$f$
    when 'ai-receipts' then $f$internal.is_receipt(internal.mail_heading(%1$s))
      and %1$s.folder not in ('trash', 'spam')$f$ end, m)
$$;

/* The rows of a list, as a condition on `m`. */
create or replace function internal.mail_view(view text) returns text language sql immutable as $$
  select case
    when internal.gathered_mail(view) is not null
      then internal.gathered_mail(view) || ' and ' || internal.newest_mail(internal.gathered_mail(view, 'later'))
    when view in ('inbox', 'other') then format($f$m.folder = 'inbox' and m.custom_folder_id is null and m.snoozed_until is null and %s m.focused$f$,
      case view when 'other' then 'not' else '' end)
    when view = 'reply' then $f$m.wants_reply and m.folder = 'inbox' and m.snoozed_until is null and (
      select true from mail_messages answer where answer.thread_id = m.thread_id and answer.is_outbound and not answer.is_draft
        and answer.received_at > now() - interval '1 day' limit 1) is null$f$
    when view = 'starred' then $f$m.is_starred and m.folder not in ('trash', 'spam')$f$
    when view = 'snoozed' then 'm.snoozed_until is not null and ' || internal.newest_mail('later.snoozed_until is not null')
    when view like 'label-%' then format($f$m.labels <> '{}' and m.labels @> array[%L] and m.folder not in ('trash', 'spam') and %s$f$,
      substr(view, 7), internal.newest_mail(format($f$later.labels @> array[%L] and later.folder not in ('trash', 'spam')$f$, substr(view, 7))))
    when view ~ '^[0-9a-f-]{36}$' then format('m.custom_folder_id = %L', view)
    else format('m.folder = %L and m.custom_folder_id is null', view) end
$$;

/*
 * One page of a list, after the last row that is shown, or what a search finds: in the whole mailbox, unless only this list is
 * meant, but in the bin and among spam only from there. Past the row rules, which the question for the mailbox stands for.
 */
drop function if exists list_mail(uuid, text, text, timestamptz, uuid, int);
create or replace function list_mail(
  p_mailbox_id uuid, p_view text, p_query text default '', p_before timestamptz default null, p_before_id uuid default null, p_limit int default 50,
  p_only_here boolean default false
) returns table (
  id uuid, thread_id uuid, folder text, custom_folder_id uuid, labels text[], subject text, from_name text, from_address text,
  to_addresses jsonb, body_preview text, received_at timestamptz, scheduled_at timestamptz, snoozed_until timestamptz,
  is_read boolean, is_starred boolean, is_flagged boolean, is_draft boolean, is_outbound boolean, has_attachments boolean,
  delivery_status text, failure_reason text, focused boolean, ai_priority text, ai_category text, thread_count int
) language plpgsql stable security definer set search_path = public as $$
declare
  words text := literal_pattern(lower(btrim(p_query)));
  condition text := case when words = '' or p_only_here then internal.mail_view(p_view)
    when p_view in ('trash', 'spam') then format('m.folder = %L', p_view)
    else $f$m.folder not in ('trash', 'spam')$f$ end;
begin
  if p_mailbox_id not in (select my_mailbox_ids()) then return; end if;
  if words <> '' then condition := condition || format(' and mail_words(m) like %L', '%' || words || '%');
  elsif p_view not in ('reply', 'starred', 'snoozed', 'drafts', 'scheduled', 'failed') and p_view not like 'label-%'
    and internal.gathered_mail(p_view) is null then
    condition := condition || ' and ' || internal.newest_mail('later.folder = m.folder
      and later.custom_folder_id is not distinct from m.custom_folder_id and (later.snoozed_until is null) = (m.snoozed_until is null)');
  end if;
  return query execute format($f$
    select m.id, m.thread_id, m.folder, m.custom_folder_id, m.labels, m.subject, m.from_name, m.from_address,
      m.to_addresses, m.body_preview, m.received_at, m.scheduled_at, m.snoozed_until,
      m.is_read and (%s or not exists (select from mail_messages other where other.thread_id = m.thread_id
        and other.mailbox_id = m.mailbox_id and other.folder = m.folder and not other.is_read)),
      m.is_starred, m.is_flagged, m.is_draft, m.is_outbound, m.has_attachments, m.delivery_status, m.failure_reason,
      m.focused, m.ai_priority, m.ai_category,
      (select count(*)::int from mail_messages t where t.thread_id = m.thread_id and t.mailbox_id = m.mailbox_id
        and not t.is_draft and t.folder not in ('trash', 'spam'))
    from mail_messages m
    where m.mailbox_id = $1 and %s and ($2::timestamptz is null or (m.received_at, m.id) < ($2, $3))
    order by m.received_at desc, m.id desc limit $4$f$, case words when '' then 'false' else 'true' end, condition)
  using p_mailbox_id, p_before, p_before_id, least(p_limit, 200);
end $$;

/* Mail in all mailboxes that the person reads in a workspace, as a search finds it, the newest first. */
create or replace function find_mail(p_workspace_id uuid, p_query text, p_limit int default 4)
returns table (id uuid, mailbox_id uuid, subject text, from_name text, from_address text, received_at timestamptz) language sql stable as $$
  select m.id, b.id, m.subject, m.from_name, m.from_address, m.received_at
  from internal.mailboxes_to_read(p_workspace_id) b cross join lateral list_mail(b.id, 'inbox', p_query, p_limit => p_limit) m
  where btrim(p_query) <> '' order by m.received_at desc limit least(p_limit, 50)
$$;

/* The number on Mail: all that is unread in the inboxes of a person, as the numbers beside these say. */
create or replace function count_new_mail(p_workspace_id uuid) returns int language sql stable security definer set search_path = public as $$
  select coalesce(sum(number), 0)::int from internal.mailboxes_to_read(p_workspace_id) b cross join lateral (
    select count(*) as number from (select from mail_messages m where m.mailbox_id = b.id and m.folder = 'inbox' and m.custom_folder_id is null
      and m.snoozed_until is null and not m.is_read limit 100) unread) counted
$$;

/* The numbers beside all lists of a mailbox, by the names of the lists. Nobody reads more than "99+", so none counts on. */
create or replace function mail_folder_summary(p_mailbox_id uuid) returns jsonb
language plpgsql stable security definer set search_path = public as $$
declare
  view text;
  number int;
  summary jsonb := '{}';
begin
  if p_mailbox_id not in (select my_mailbox_ids()) then return summary; end if;
  foreach view in array array['inbox', 'other', 'spam', 'reply', 'snoozed', 'drafts', 'scheduled', 'failed']
    || array(select f.id::text from mail_folders f where f.mailbox_id = p_mailbox_id and f.kind = 'folder')
  loop
    execute format('select count(*) from (select from mail_messages m where m.mailbox_id = $1 and %s%s limit 100) counted',
      internal.mail_view(view),
      case when view in ('reply', 'snoozed', 'drafts', 'scheduled', 'failed') then '' else ' and not m.is_read' end)
    into number using p_mailbox_id;
    summary := summary || jsonb_build_object(view, number);
  end loop;
  return summary || jsonb_build_object('assistant', (select count(*) from (
    select from mail_ea_actions a join mail_ea_settings s on s.mailbox_id = a.mailbox_id and s.mode <> 'off'
    where a.mailbox_id = p_mailbox_id and a.status = 'proposed' limit 100) counted));
end $$;

/* What people change in a message, as Undo needs it. */
create or replace function internal.mail_state(m mail_messages) returns jsonb language sql immutable as $$
  select jsonb_build_object('id', m.id, 'folder', m.folder, 'custom_folder_id', m.custom_folder_id, 'labels', m.labels,
    'is_read', m.is_read, 'is_starred', m.is_starred, 'is_flagged', m.is_flagged, 'snoozed_until', m.snoozed_until)
$$;

/* Where a message may lie: what was sent or is being written never gets among received mail. */
create or replace function internal.mail_place(m mail_messages, wanted text) returns text language sql immutable as $$
  select case when m.is_draft and wanted <> 'trash' then 'drafts'
    when m.is_outbound and wanted in ('inbox', 'drafts', 'spam', 'scheduled') and m.folder <> 'scheduled'
      then case m.delivery_status when 'failed' then 'failed' else 'sent' end
    when not m.is_outbound and wanted in ('sent', 'drafts', 'scheduled', 'failed') then 'inbox'
    else wanted end
$$;

/*
 * Moves, marks and labels any number of messages at once. With `p_whole` the rest of their conversations goes along, as far
 * as it lies in the same place. What is scheduled stays where it is until it is called off. Answers what stood there before.
 */
create or replace function change_mail(p_ids uuid[], p_changes jsonb, p_whole boolean default true) returns jsonb
language plpgsql security definer set search_path = public as $$
declare
  before jsonb;
  wake timestamptz := p_changes ->> 'snoozed_until';
  own_folder uuid := p_changes ->> 'custom_folder_id';
begin
  with chosen as (
    select * from mail_messages m where id = any (p_ids) and mailbox_id in (select my_mailbox_ids())
      and (own_folder is null or exists (select from mail_folders f where f.id = own_folder and f.mailbox_id = m.mailbox_id))
  ), found as (
    select m.* from mail_messages m where m.id in (
      select id from chosen
      union select o.id from chosen c join mail_messages o on p_whole and o.thread_id = c.thread_id and o.mailbox_id = c.mailbox_id
        and o.folder = c.folder and o.custom_folder_id is not distinct from c.custom_folder_id
    ) and (m.folder <> 'scheduled' or not p_changes ?| '{folder,custom_folder_id,snoozed_until}') for update
  ), changed as (
    update mail_messages m set
      folder = internal.mail_place(m, case when p_changes ? 'folder' then p_changes ->> 'folder'
        -- Out of the bin or the spam into a folder of one's own.
        when own_folder is not null and m.folder in ('trash', 'spam') then 'inbox' else m.folder end),
      custom_folder_id = case when p_changes ?| '{folder,custom_folder_id}' then own_folder else m.custom_folder_id end,
      snoozed_until = case when p_changes ?| '{folder,custom_folder_id,snoozed_until}' then wake else m.snoozed_until end,
      is_read = coalesce((p_changes ->> 'is_read')::boolean, m.is_read),
      is_starred = coalesce((p_changes ->> 'is_starred')::boolean, m.is_starred),
      is_flagged = coalesce((p_changes ->> 'is_flagged')::boolean, m.is_flagged),
      labels = case when p_changes ? 'add_label' and not m.labels @> array[p_changes ->> 'add_label'] then m.labels || (p_changes ->> 'add_label')
        when p_changes ? 'remove_label' then array_remove(m.labels, p_changes ->> 'remove_label') else m.labels end
    from found where m.id = found.id
    returning internal.mail_state(row(found.*)::mail_messages) as state
  )
  select coalesce(jsonb_agg(state), '[]') into before from changed;
  if wake is not null then perform internal.run_later('wake-mail', '{}', wake, wake::text); end if;
  return before;
end $$;

/* Undo: puts messages back as `change_mail` found them. */
create or replace function restore_mail(p_states jsonb) returns int language plpgsql security definer set search_path = public as $$
declare number int;
begin
  update mail_messages m set folder = internal.mail_place(m, s.folder), custom_folder_id = s.custom_folder_id, labels = s.labels,
    is_read = s.is_read, is_starred = s.is_starred, is_flagged = s.is_flagged, snoozed_until = s.snoozed_until
  from jsonb_to_recordset(p_states) as s(id uuid, folder text, custom_folder_id uuid, labels text[], is_read boolean,
    is_starred boolean, is_flagged boolean, snoozed_until timestamptz)
  where m.id = s.id and m.mailbox_id in (select my_mailbox_ids())
    and (s.custom_folder_id is null or exists (select from mail_folders f where f.id = s.custom_folder_id and f.mailbox_id = m.mailbox_id));
  get diagnostics number = row_count;
  return number;
end $$;

/* Deletes for good, and only what lies in the bin or among spam: these messages, or all there. 5000 at most, as others have their turn then:
   after as many there may be more. */
create or replace function purge_mail(p_mailbox_id uuid, p_folder text, p_ids uuid[] default null) returns int
language plpgsql security definer set search_path = public as $$
declare number int;
begin
  if p_mailbox_id not in (select my_mailbox_ids()) then return 0; end if;
  delete from mail_messages where id in (select id from mail_messages where mailbox_id = p_mailbox_id and folder = p_folder
    and p_folder in ('trash', 'spam') and (p_ids is null or id = any (p_ids)) limit 5000);
  get diagnostics number = row_count;
  return number;
end $$;

/* Takes a scheduled mail back among the drafts, or gives it another time. False: it has gone out by now. */
create or replace function reschedule_mail(p_id uuid, p_at timestamptz default null) returns boolean
language plpgsql security definer set search_path = public as $$
begin
  update mail_messages set scheduled_at = p_at, received_at = coalesce(p_at, now()), is_draft = p_at is null,
    folder = case when p_at is null then 'drafts' else 'scheduled' end,
    delivery_status = null
  where id = p_id and folder = 'scheduled' and not is_draft and mailbox_id in (select my_writing_mailbox_ids());
  if not found then return false; end if;
  if p_at is not null then
    perform internal.run_later('send-scheduled-mail', jsonb_build_object('message_id', p_id), p_at, p_id::text);
  end if;
  return true;
end $$;

create or replace function internal.mailbox_bytes(mailbox uuid) returns bigint
language sql stable security definer set search_path = public as $$
  select (select coalesce(sum(text_bytes), 0) from mail_messages where mailbox_id = mailbox)::bigint + (
    select coalesce(sum(a.size_bytes), 0) from mail_attachments a join mail_messages o on o.id = a.message_id where o.mailbox_id = mailbox)::bigint
$$;

/* How much each mailbox holds: the person's own and the team's, for administrators all of the workspace. */
create or replace function mailbox_storage(p_workspace_id uuid) returns table (mailbox_id uuid, messages int, used_bytes bigint)
language sql stable security definer set search_path = public as $$
  select b.id, count(m.id)::int, internal.mailbox_bytes(b.id)
  from mail_mailboxes b left join mail_messages m on m.mailbox_id = b.id
  where b.workspace_id = p_workspace_id
    and (b.id in (select my_mailbox_ids()) or b.workspace_id in (select my_workspaces('admin', 'manage')))
  group by b.id
$$;

/* Sends a failed mail once more, to those who have not got it. */
create or replace function retry_mail(p_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare waiting bigint;
begin
  update mail_messages set folder = 'sent', delivery_status = 'sending', failure_reason = null
  where id = p_id and folder = 'failed' and mailbox_id in (select my_writing_mailbox_ids());
  if not found then return; end if;
  perform internal.note_answered_mail(m) from mail_messages m where m.id = p_id and m.in_reply_to is not null;
  if exists (select from mail_messages m join mail_mailboxes b on b.id = m.mailbox_id where m.id = p_id and b.mailbox_type = 'external') then
    perform internal.run_later('send-by-account', jsonb_build_object('message_id', p_id), now(), p_id::text);
    return;
  end if;
  for waiting in
    update outbox.messages set failure = null, sent_at = now() where mail_id = p_id and handed_at is null returning id
  loop
    perform internal.run_later('hand-over-mail', jsonb_build_object('id', waiting::text));
  end loop;
  if waiting is null then
    raise exception 'Nobody is left who could get this email. Write it again' using errcode = 'P0002';
  end if;
end $$;

/* The people at the other end of a mail. */
create or replace function mail_people(m mail_messages) returns text[] language sql immutable as $$
  select case when m.is_draft then '{}' when not m.is_outbound then array[public.mail_key(m.from_address)]
    else array(select public.mail_key(one ->> 'email') from jsonb_array_elements(m.to_addresses || m.cc_addresses || m.bcc_addresses) one) end
$$;

/*
 * Tells the mailboxes that people share that somebody has answered a mail of theirs from elsewhere, so that nobody does it again; or that
 * this answer did not arrive. Who only passes it on, or leaves it to a rule, has answered nobody.
 */
create or replace function internal.note_answered_mail(answer mail_messages, has_left boolean default true) returns void
language sql security definer set search_path = public as $$
  update mail_messages m set wants_reply = not has_left and m.wants_reply, answered_at = case when has_left then now() end,
    answered_by = case when has_left then answer.created_by end
  from mail_mailboxes b
  where b.workspace_id = answer.workspace_id and b.user_id is null and m.mailbox_id = b.id and m.mailbox_id <> answer.mailbox_id
    and m.message_id_header = answer.in_reply_to and not m.is_outbound and answer.created_by is not null
    and mail_people(answer) && array[mail_key(m.from_address), mail_key(m.reply_to)]
    and (has_left or m.answered_by = answer.created_by)
$$;
revoke execute on function internal.note_answered_mail from public, anon, authenticated;
grant execute on function internal.note_answered_mail to service_role;
create index if not exists mail_messages_latest on mail_messages (workspace_id, received_at desc) where not is_draft;
-- The same mail may lie in several mailboxes.
call touches('mail_messages', $$'email'$$, at => 'received_at', people => 'mail_people(mail_messages)',
  direction => $$case when is_outbound then 'outbound' else 'inbound' end$$, actor => 'case when is_outbound then created_by end',
  title => 'subject', description => 'body_preview', link => $$'/intelligence/mail?mailbox=' || mailbox_id || '&message=' || id$$,
  same => 'coalesce(message_id_header, id::text)',
  condition => $$not is_draft and folder not in ('drafts', 'scheduled', 'failed', 'spam')$$);
call when_forgotten('mail_messages', 'kept');

/* Whoever writes without a name is called as the contact with their address, wherever the mail is shown. */
create or replace function name_mail_sender() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.from_name := (select full_name from hub_contacts c where c.workspace_id = new.workspace_id and mail_key(c.email) = mail_key(new.from_address)
    and c.deleted_at is null and c.full_name <> '' order by c.created_at limit 1);
  return new;
end $$;
create or replace trigger name_mail_sender before insert on mail_messages for each row
  when (not new.is_outbound and coalesce(new.from_name, '') = '' and new.from_address <> '') execute function name_mail_sender();
call once_in_pieces('mail_messages: names of contacts', 'mail_messages', $$
  update mail_messages m set from_name = c.full_name from hub_contacts c
  where m.id = any ($1) and not m.is_outbound and coalesce(m.from_name, '') = '' and m.from_address <> ''
    and c.workspace_id = m.workspace_id and mail_key(c.email) = mail_key(m.from_address) and c.deleted_at is null and c.full_name <> ''
$$);
