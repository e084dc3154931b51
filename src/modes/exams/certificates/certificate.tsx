/*
 * Shows a certificate once its picture is loaded and starts two things from it: saving the picture
 * and applying for a paper copy. showCertificate waits for the picture and then opens the screen
 * with the game's group. The screen keeps no state of its own: render and both buttons read the
 * rank and game from its data, and each button asks the server before it goes on.
 */
import { Download } from 'lucide-preact';
import { FNative } from '#core/native/native.ts';
import { ComSystemFun } from '#core/text/names.ts';
import { loader } from '#engine/loader.ts';
import { tellFailure } from '#net/http/failure.ts';
import { CertificateGoBangType, type ExamGame } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DExamineCertificateInfo } from '#protocol/replies/exams.ts';
import { Button } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { isPictureAddress } from '#ui/kit/picture.tsx';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import { savePicture } from '#ui/save-picture.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DCertificateList, DCertificateUrl } from '../services/shared.ts';
import css from './certificates.module.css';
import { CertificateSheet } from './sheet.tsx';

export interface CertificateData {
  certificateInfo: DExamineCertificateInfo;
  gametype: ExamGame;
  /** Sudoku's level certificates: the picture to show alone. */
  certificate?: string;
}

const NOT_READY = '证书生成中，请稍后再试';
/**
 * In pixels. The sheet uses them as the left margin of the level, and only when it composes the
 * certificate from the template.
 */
const LEVEL_OFFSETS: Record<ExamGame, number> = {
  [GameKind.gobang]: 124,
  [GameKind.checkers]: 137,
  [GameKind.sudoku]: 124,
};

/** Opens a certificate once its picture has loaded. */
export async function showCertificate(from: Screen<unknown>, data: CertificateData): Promise<void> {
  // An empty pic falls through to the template as well, because of the || operator.
  const picture = data.certificateInfo.pic || data.certificateInfo.template;
  if (isPictureAddress(picture)) await from.busy(loader.picture(picture));
  uicenter.show('CertificateCom', UILayer.sceneTop, { data, group: GAME_GROUPS[data.gametype] });
}

export class UICertificateCom extends Screen<CertificateData> {
  private async save(): Promise<void> {
    const { certificateInfo, gametype } = this.data;
    const reply = await this.busy(DCertificateUrl.getCertifocateUrl(certificateInfo.rank, gametype));
    if (!reply.ok) return tellFailure(reply, NOT_READY);
    const address = reply.data ?? undefined;
    if (isPictureAddress(address)) await savePicture(this, address);
    else uicenter.createWaitBox(NOT_READY);
  }

  private async apply(): Promise<void> {
    const { certificateInfo, gametype } = this.data;
    const { rank } = certificateInfo;
    // Only gobang fetches a list of certificates to apply for. The other games go straight to the
    // information form with the organisation fixed to hz.
    if (gametype !== GameKind.gobang) {
      const data = { org: CertificateGoBangType.hz, rank, gameType: gametype };
      return uicenter.show('ApplyInformation', UILayer.sceneTop, { data });
    }
    const reply = await this.busy(DCertificateList.reqCertifocateList(rank, gametype));
    // A reply that is ok but has no data opens nothing.
    if (reply.ok && reply.data)
      uicenter.show('ApplyCertificate', UILayer.sceneTop, { data: { certificateList: reply.data, gametype } });
  }

  render() {
    const { certificateInfo: info, gametype, certificate } = this.data;
    const isSudoku = gametype === GameKind.sudoku;
    // For sudoku a given picture replaces the whole info, so the sheet draws neither holder data
    // nor a QR code. It also keeps the download button when info.pic is set, though never on iOS.
    const given = isSudoku && certificate;
    const level = isSudoku ? ComSystemFun.transitionESudoLevelExamRankToStrbyIndoor(info.rank) : info.rank;
    const footer = (
      <>
        {!FNative.isIos && (given || !info.pic) && (
          <Button name="btn_download" variant="light" icon={Download} onTap={() => this.save()}>
            保存证书
          </Button>
        )}
        <Button name="btn_apply" onTap={() => this.apply()}>
          申请纸质证书
        </Button>
      </>
    );
    return (
      <Page title="等级证书" tone="teal" footer={footer} bodyClass={css.middle}>
        <CertificateSheet
          info={given ? { pic: given } : info}
          level={String(level ?? '')}
          levelOffset={LEVEL_OFFSETS[gametype]}
        />
      </Page>
    );
  }
}
