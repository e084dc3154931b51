/*
 * Lists the level certificates that a player holds and opens the one tapped. The list arrives
 * complete as the screen's data, so only a tap sends a request: it fetches the certificate's
 * details by rank. A link in the title bar leads to the applications for paper certificates.
 */
import { showCertificate } from '#modes/exams/certificates/certificate.tsx';
import { GameKind } from '#protocol/kinds.ts';
import type { LevelCertificate } from '#protocol/replies/sudoku-exams.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { Empty } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from '../exams.module.css';
import { levelRankName } from '../ranks.tsx';
import { CSudoExamineCertificateList } from '../requests.ts';

/**
 * The certificate view and the list of applications must be given the same game, so both take it
 * from here.
 */
const gametype = GameKind.sudoku;

const showApplications = () => uicenter.show('ApplyCertificateRecord', UILayer.sceneTop, { data: gametype });

function SudoExamLevelCertificateItem({ of: held, onTap }: { of: LevelCertificate; onTap(): unknown }) {
  return (
    <Tap name="btn_certificate" class={css.award} onTap={onTap}>
      <Picture src={held.certificate} fit="contain" />
      <Text bold>{levelRankName(held)}证书</Text>
      {held.call ? <Tag name="label_apply">已申请纸质证书</Tag> : null}
    </Tap>
  );
}

export class UISudoExamLevelCertificateList extends Screen<readonly LevelCertificate[]> {
  /**
   * Asks by the rank of the tapped item and takes the first row of the reply. The picture still
   * comes from the item itself. A failed or empty reply opens nothing.
   */
  private async view({ rank, certificate }: LevelCertificate): Promise<void> {
    const reply = await this.own(CSudoExamineCertificateList.reqSudoExamCertificateList(rank));
    const certificateInfo = reply.ok && reply.data?.[0];
    if (certificateInfo) await showCertificate(this, { certificateInfo, gametype, certificate });
  }

  render() {
    const history = (
      <Button name="btn_history" variant="link" small onTap={showApplications}>
        申请记录
      </Button>
    );
    return (
      <Page title="我的证书" actions={history}>
        {this.data.length === 0 && <Empty>还没有证书，通过考级即可获得</Empty>}
        <div class={css.shelf}>
          {this.data.map((each, index) => (
            <SudoExamLevelCertificateItem key={index} of={each} onTap={() => this.view(each)} />
          ))}
        </div>
      </Page>
    );
  }
}
