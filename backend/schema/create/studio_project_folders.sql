-- Projects lie in the folders of the files, which stand by name.
drop view if exists studio_project_folders;
create view studio_project_folders with (security_invoker = true) as
select *, deleted_at is not null as is_archived, 0 as sort_order from folders where is_personal is not true;
