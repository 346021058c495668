-- The papers that say who holds shares.
create table if not exists share_certificates (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  stakeholder_id uuid,
  share_class_id uuid,
  certificate_number text,
  holder_name text,
  holder_email text,
  shares numeric not null,
  status text not null default 'pending_issuance' check (status in ('pending_payment', 'pending_issuance', 'issued', 'revoked', 'cancelled')),
  issued_at timestamptz
);
-- As the paper says it, also after the class was renamed.
alter table share_certificates add column if not exists class_name text;
alter table share_certificates add column if not exists file_path text;
alter table share_certificates alter column shares drop default;
call managed_table('share_certificates', 'finance', 'finance');
call reference('share_certificates', 'entity_id', 'equity_entities', 'restrict');
call reference('share_certificates', 'stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('share_certificates', 'share_class_id', 'equity_share_classes', 'restrict');
call allow_also('share_certificates', 'select', 'stakeholder_id in (select my_holdings())');
call recorded('share_certificates', 'share_certificate', 'certificate_number', log => 'equity');
call set_rule('share_certificates', 'delete', 'false');
call kept('share_certificates', '{entity_id,stakeholder_id,share_class_id,certificate_number,holder_name,holder_email,class_name,shares,file_path}');
call when_forgotten('share_certificates', 'kept');

/* How many shares of each class somebody holds, and how many of them their issued certificates say. */
create or replace function certified_shares(p_holder_id uuid) returns table (share_class_id uuid, held numeric, certified numeric)
language sql stable set search_path = public rows 5 as $$
  select class, sum(had), sum(said) from (
    select c.share_class_id, shares_owned, 0 from cap_table_entries c where stakeholder_id = p_holder_id
    union all
    select c.share_class_id, 0, shares from share_certificates c where stakeholder_id = p_holder_id and status = 'issued'
  ) parts (class, had, said) where class is not null group by class
$$;

/* The certificates that say more than somebody would hold without `p_given` shares: one that alone says too much, and of the others the
   newest. `rest` is what no certificate says then. */
create or replace function surplus_certificates(p_holder_id uuid, p_class_id uuid, p_given numeric default 0)
returns table (id uuid, certificate_number text, shares numeric, rest numeric) language sql stable set search_path = public rows 3 as $$
  with said as (
    select c.id, c.certificate_number, c.shares, c.issued_at, held, c.shares <= held as fits,
      sum(c.shares) filter (where c.shares <= held) over (order by c.issued_at, c.id) as so_far
    from share_certificates c cross join (select coalesce((
      select shares_owned from cap_table_entries where stakeholder_id = p_holder_id and share_class_id = p_class_id), 0) - p_given) has (held)
    where c.stakeholder_id = p_holder_id and c.share_class_id = p_class_id and c.status = 'issued'
  )
  select id, certificate_number, shares, held - coalesce((select max(so_far) from said where fits and so_far <= held), 0)
  from said where not fits or so_far > held order by issued_at, id
$$;

/* Whose certificates say more than they hold. */
create or replace function overstated_holders(p_entity_id uuid) returns table (id uuid, name text)
language sql stable set search_path = public rows 3 as $$
  select s.id, s.name from (
    select stakeholder_id, share_class_id, sum(shares) as said from share_certificates where entity_id = p_entity_id and status = 'issued' group by 1, 2
  ) c join equity_stakeholders s on s.id = c.stakeholder_id
  where said > coalesce((select shares_owned from cap_table_entries e where e.stakeholder_id = s.id and e.share_class_id = c.share_class_id), 0)
  group by s.id order by s.name, s.id
$$;

/* A certificate names its holder and class as they are called on that day. Later only its state changes. */
create or replace function keep_certificate() returns trigger language plpgsql as $$
begin
  if tg_op = 'INSERT' then
    select class_name into new.class_name from equity_share_classes where id = new.share_class_id and entity_id = new.entity_id;
    if new.class_name is null then raise exception 'Choose a share class' using errcode = '23514'; end if;
    if not coalesce(new.shares > 0 and new.shares < 'infinity', false) then
      raise exception 'Enter the number of shares' using errcode = '23514';
    end if;
    select name, email into new.holder_name, new.holder_email from equity_stakeholders where id = new.stakeholder_id and entity_id = new.entity_id;
    if new.holder_name is null then raise exception 'Choose who gets the shares' using errcode = '23514'; end if;
    new.certificate_number := nullif(btrim(new.certificate_number), '');
  end if;
  if is_from_page() then new.issued_at := case tg_op when 'UPDATE' then old.issued_at end; end if;
  if new.status = 'issued' then new.issued_at := coalesce(new.issued_at, now()); end if;
  return new;
end $$;
create or replace trigger keep_certificate before insert or update on share_certificates
  for each row execute function keep_certificate();

/* The issued certificates of a holder never say more together than they have. */
create or replace function cover_certificate() returns trigger language plpgsql as $$
declare free numeric;
begin
  if tg_op = 'UPDATE' and old.status = 'issued' then return new; end if;
  -- One after the other in each class, as the lines of the ledger.
  perform from equity_share_classes where id = new.share_class_id for no key update;
  select held - certified into free from certified_shares(new.stakeholder_id) where share_class_id = new.share_class_id;
  if coalesce(free, 0) <= 0 then
    raise exception 'This holder has no shares of this class without a certificate' using errcode = '23514', hint = 'insufficient_shares';
  end if;
  if new.shares > free then
    raise exception 'Only % of these shares have no certificate yet', internal.write_number(free) using errcode = '23514', hint = 'insufficient_shares';
  end if;
  return new;
end $$;
-- Triggers run by their names: what pages may not change stands again by then.
create or replace trigger keep_covered before insert or update of status on share_certificates
  for each row when (new.status = 'issued') execute function cover_certificate();

/* Issues a certificate for what somebody holds and no certificate says yet. */
create or replace function internal.certify_rest(holder uuid, class uuid, number text) returns void language sql set search_path = public as $$
  insert into share_certificates (workspace_id, created_by, entity_id, stakeholder_id, share_class_id, shares, certificate_number, status)
  select s.workspace_id, auth.uid(), s.entity_id, s.id, class, held - certified, number, 'issued'
  from equity_stakeholders s cross join certified_shares(holder) c where s.id = holder and c.share_class_id = class and held > certified
$$;

/* In place of the certificates that say more than their holder has comes one for the rest. */
create or replace function replace_certificates(p_holder_id uuid, p_class_id uuid, p_number text default null) returns void
language plpgsql security definer set search_path = public as $$
begin
  perform internal.require_register((select workspace_id from equity_stakeholders where id = p_holder_id));
  perform from equity_share_classes where id = p_class_id for no key update;
  update share_certificates set status = 'cancelled' where id in (select id from surplus_certificates(p_holder_id, p_class_id));
  -- Where somebody else was first, there are none left to replace.
  if found then perform internal.certify_rest(p_holder_id, p_class_id, p_number); end if;
end $$;
call once('share_certificates: class', $$
  update share_certificates c set class_name = (select class_name from equity_share_classes where id = c.share_class_id)
$$);
