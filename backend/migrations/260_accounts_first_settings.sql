-- A new account begins with the settings of the device that makes it.
grant insert (
  dash_side, dash_size, minimap_size, audio_master, audio_music, audio_sfx, audio_muted
) on public.profiles to authenticated;
