/*
 * Shows the entrance to the gobang exams and the list of certificates won. Each way in first asks
 * the server, with the screen marked busy, and then opens the next screen with the reply as its
 * data. So the next screen starts with what it needs, and after a failure the player stays where
 * he was. Errands that other screens may share, such as buying tries or viewing a certificate,
 * come from `errands.ts`.
 */
import { Award, GraduationCap, Headset, NotebookPen, ReceiptText, ShoppingCart, Ticket } from 'lucide-preact';
import { Errands, HallBanner, LevelCard } from '#modes/exams/hall/parts.tsx';
import { EExamCode } from '#modes/exams/records/exchange-code.tsx';
import {
  CGoBangExamineCertificateList,
  CGoBangExamineInfo,
  CGoBangSimulationPermission,
} from '#modes/exams/services/gobang.ts';
import { gobangGroupWord } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { CertificateBadge } from '#protocol/replies/exams.ts';
import { Button } from '#ui/kit/button.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { Empty } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { buyTries, group, isExaminee, viewCertificate } from './errands.ts';
import css from './exams.module.css';

const { sceneTop } = UILayer;
/**
 * The kind for certificates and customer service. The purchase history goes by
 * `GameKind.gobang_exam` instead.
 */
const game = GameKind.gobang;

export class UIGoBangSelectHall extends QuietScreen {
  /**
   * Opens the hall only with data, since its levels and the count of tries are drawn from the
   * reply.
   */
  private async showGraded(): Promise<void> {
    const reply = await this.busy(CGoBangExamineInfo.reqGoBangExamineInfo());
    if (reply.ok && reply.data) uicenter.show('GoBangExamHall', sceneTop, { data: reply.data });
  }

  private async showMock(): Promise<void> {
    // The reply says which mock exams are open to the player. A successful reply is enough here,
    // with or without data.
    const reply = await this.busy(CGoBangSimulationPermission.reqGobangSimulationPermission());
    if (reply.ok) uicenter.show('GoBangsimulationHall', sceneTop, { data: reply.data, group });
  }

  private async showCertificates(): Promise<void> {
    // An empty list is still data, so the page opens and shows its hint.
    const reply = await this.busy(CGoBangExamineCertificateList.reqGoBangExamCertificateList(game));
    if (reply.ok && reply.data) uicenter.show('GoBangCertificateList', sceneTop, { data: reply.data, group });
  }

  private async exchange(): Promise<void> {
    // Asked first, because tries can be redeemed only by a player whose examinee details are on
    // record. If they are not, no exam state is fetched.
    if (!(await isExaminee(this))) return;
    // Fetched anew at each tap, as the dialog names the level reached so far.
    const reply = await this.busy(CGoBangExamineInfo.reqGoBangExamineInfo());
    if (reply.ok && reply.data) uicenter.show('GoBangeExamNum', sceneTop, { data: reply.data, group });
  }

  render() {
    // These two open their screens directly, without a request of their own beforehand.
    const showHistory = () => uicenter.show('ExamBuyHistory', sceneTop, { data: GameKind.gobang_exam });
    const showService = () =>
      uicenter.show('UIExchangeCode', sceneTop, { data: { gametype: game, type: EExamCode.CODE_SERVICE }, group });
    // The cards lead to the exams and certificates, the errands below to tries and service. The
    // `name` of each control is what the tests tap, so renaming one breaks them.
    return (
      <Page title="五子棋考级">
        <HallBanner game={game} title="拾级而上">
          在线考核，通过即得电子证书
        </HallBanner>
        <LevelCard
          name="box_exam"
          seal={<GraduationCap size={52} aria-hidden />}
          title="等级考核"
          detail="从定级组起，五个组别逐级晋升"
          onTap={() => this.showGraded()}
        />
        <LevelCard
          name="box_simulation"
          seal={<NotebookPen size={48} aria-hidden />}
          title="模拟考核"
          detail="考前练手，不消耗考核次数"
          onTap={() => this.showMock()}
        />
        <LevelCard
          name="box_find"
          seal={<Award size={52} aria-hidden />}
          title="我的证书"
          detail="查看电子证书，申请纸质证书"
          onTap={() => this.showCertificates()}
        />
        <Errands
          of={[
            { name: 'btn_buy', icon: ShoppingCart, label: '购买次数', onTap: () => buyTries(this) },
            { name: 'btn_exam_exchange', icon: Ticket, label: '兑换次数', onTap: () => this.exchange() },
            { name: 'btn_exchange_history', icon: ReceiptText, label: '购兑记录', onTap: showHistory },
            { name: 'btn_service', icon: Headset, label: '联系客服', onTap: showService },
          ]}
        />
      </Page>
    );
  }
}

/**
 * `onTap` is left to the list, which knows the screen that has to show itself busy.
 */
function GoBangCertificateListItem({ badge, onTap }: { badge: CertificateBadge; onTap: () => unknown }) {
  const picture = <Picture name="img_certificate" class={css.badge} src={badge.hzUrl} fit="contain" />;
  return (
    <Row name="box_certificate" card leading={picture} title={`${gobangGroupWord(badge.rank)}组证书`} onTap={onTap} />
  );
}

/**
 * Its data is the list the hall has already fetched, so opening it asks the server nothing.
 */
export class UIGoBangCertificateList extends Screen<readonly CertificateBadge[]> {
  render() {
    // The record of applications stands in the page's header, and so stays in reach when there are
    // no certificates.
    const history = (
      <Button
        name="btn_history"
        variant="link"
        small
        onTap={() => uicenter.show('ApplyCertificateRecord', sceneTop, { data: game })}
      >
        申请记录
      </Button>
    );
    // The rank serves as the key, so the list should hold one certificate per rank. Passing `this`
    // makes this page the busy one while the certificate loads.
    return (
      <Page title="我的证书" actions={history}>
        {this.data.length === 0 && <Empty name="box_empty">通过等级考核后，证书会出现在这里</Empty>}
        {this.data.map((badge) => (
          <GoBangCertificateListItem key={badge.rank} badge={badge} onTap={() => viewCertificate(this, badge.rank)} />
        ))}
      </Page>
    );
  }
}
