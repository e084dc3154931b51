/*
 * Shows the about page with the app's name, its version and the ways to get in touch. The contact
 * rows are read from DUser; the outcome of loadContacts only decides whether they and the version
 * are shown at all.
 */
import { Globe, MessageCircle, Phone, Rss } from 'lucide-preact';
import { DVersion } from '#core/config/build.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { callService, loadContacts } from '#net/session/contacts.ts';
import { Card, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import css from './settings.module.css';

/** The icon stands in for an entry without a picture. */
const CONTACTS = [
  { stem: 'wx', field: 'wxOfficial', name: 'box_wechat', Icon: MessageCircle, onTap: undefined },
  { stem: 'web', field: 'officialWeb', name: 'box_web', Icon: Globe, onTap: undefined },
  { stem: 'phone', field: 'servicePhone', name: 'box_call', Icon: Phone, onTap: callService },
  { stem: 'sina', field: 'sina', name: 'box_sina', Icon: Rss, onTap: undefined },
] as const;

/**
 * A contact entry says which DUser fields to read: stem wx gives wxAboutImg and wxAboutTitle, and
 * field wxOfficial gives the value. An entry whose field is empty is left out. Only the phone row
 * has an action on tap.
 */
function Contacts() {
  return (
    <Card flush>
      {CONTACTS.filter(({ field }) => DUser[field]).map(({ stem, field, name, Icon, onTap }) => (
        <Row
          key={name}
          name={name}
          leading={
            <Picture
              class={css.contact}
              src={DUser[`${stem}AboutImg`]}
              fit="contain"
              fallback={<Icon size={38} strokeWidth={1.8} aria-hidden />}
            />
          }
          title={DUser[`${stem}AboutTitle`]}
          value={DUser[field]}
          onTap={onTap}
        />
      ))}
    </Card>
  );
}

export class UIAboutPingLan extends Screen {
  /**
   * False until a load says otherwise, so the version and any contacts already in DUser are
   * visible while the request runs.
   */
  @observable private withdrawn = false;

  override onLoadCompleted(): void {
    void this.load();
  }

  override bgmType(): BgmType {
    return BgmType.hall;
  }

  private async load(): Promise<void> {
    const outcome = await loadContacts(this);
    // A failed load leaves the flag as it was, so a broken request does not hide the contacts.
    // Only 'empty' hides them, and any other outcome brings them back.
    if (outcome !== 'failed') this.withdrawn = outcome === 'empty';
  }

  render() {
    return (
      <Page tone="teal" title="关于平台">
        <div class={css.brand}>
          <Text brush tone="gold" class={css.wordmark}>
            枰澜
          </Text>
          {!this.withdrawn && (
            <Text name="label_version" tone="soft">
              当前版本: V{DVersion.app_version_name}
            </Text>
          )}
        </div>
        {!this.withdrawn && <Contacts />}
      </Page>
    );
  }
}
