/*
 * Holds three panels about a go player's strength: naming a starting rank, picking a dan, and
 * filling in a certificate form. The first sends the picked rank, keeps it in the user data on
 * success and goes on with the action it was opened for. The second hands its pick to the function
 * it was given, which is how the form receives its dan. Both pickers read the choice from a scroll
 * view that is refreshed on load.
 */
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { HallPanel } from '#halls/hall-panel.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { settling } from '#net/http/failure.ts';
import { FUploader } from '#net/upload/upload.ts';
import { DLevelCheck } from '#play/model/checks.ts';
import { GameKind } from '#protocol/kinds.ts';
import { RankCheckCode } from '#protocol/replies/online-game.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog, Sheet } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Line, Row, Text } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PhotoTile } from '#ui/widgets/photo-tiles.tsx';
import { LoopScrollView, Wheel } from '#ui/widgets/wheel.tsx';

/**
 * Runs from weak to strong: index 0 gives '18K' and index 17 gives '1K', followed by the three dan
 * grades, 21 entries in all.
 */
const START_RANKS = [...Array.from({ length: 18 }, (_, index) => `${18 - index}K`), '1D', '2D', '3D'];
const DANS = ['6D', '7D', '8D', ...Array.from({ length: 9 }, (_, index) => `${index + 1}段`)];

/** He may name it only once, so a lost answer must not leave him before the same question. */
const nameRank = settling(
  async (rank: string) => {
    const reply = await DLevelCheck.reqUpdate(rank, GameKind.go);
    // The local rank changes only after the server has accepted the new one, so a refusal leaves
    // the old value in place.
    if (reply.ok) DUser.goRank = rank;
    return reply;
  },
  {
    async readAgain() {
      const check = await DLevelCheck.req(GameKind.go);
      // A passing check means that a rank is on record by now. The player's details are read from
      // the server again, as the check alone does not say which rank was stored.
      if (check.ok) return { ...(await LHttpAPI.getPlayerDetail_API()), answer: null };
      // Still unplaced means that no rank was stored: the reading succeeded and he may be asked
      // again. With any other code the reading itself counts as failed.
      return { ok: check.code === RankCheckCode.unplaced };
    },
  },
);

/** The rank that a player starts from. Its data is what he was about to do. */
export class UIModifyLevel extends HallPanel<(() => void) | undefined> {
  protected readonly kind = GameKind.go;
  private readonly ranks = new LoopScrollView(START_RANKS);

  override onLoadCompleted(): void {
    this.ranks.refresh(0);
  }

  private async save(): Promise<void> {
    const rank = this.ranks.getCurrentData() ?? '';
    const reply = await this.busy(nameRank(rank));
    // After a failure the dialog stays open with its wheel, and the waiting action does not run.
    if (!reply.ok) return;
    uicenter.createWaitBox('修改成功');
    // The waiting action is handed over only here, after the rank is saved. It is undefined when
    // the opener had nothing to go on with.
    this.closeAfter(this.data);
  }

  render() {
    const confirm = (
      <Button name="btn_confirm" onTap={() => this.save()}>
        确定
      </Button>
    );
    // No `onClose` is passed, unlike in the other two panels: this one closes itself only after a
    // successful save.
    return (
      <Dialog title="选择棋力" actions={confirm}>
        <Text tone="soft" center>
          我们将按此为您匹配对手，选定后不能修改
        </Text>
        <Wheel name="list_level" of={this.ranks} label="棋力" slots={3} selectScale={1.2} />
      </Dialog>
    );
  }
}

/**
 * A picker whose data is the function that receives the choice. Dismissing the sheet closes it
 * without calling that function, so the caller's former value stays.
 */
export class UISelectLevel extends HallPanel<(dan: string) => void> {
  protected readonly kind = GameKind.go;
  private readonly dans = new LoopScrollView(DANS);

  override onLoadCompleted(): void {
    this.dans.refresh(0);
  }

  render() {
    const confirm = (
      <Button name="label_confirm" onTap={() => this.closeAfter(() => this.data(this.dans.getCurrentData() ?? ''))}>
        确定
      </Button>
    );
    return (
      <Sheet title="选择段位" onClose={() => this.close()} actions={confirm}>
        <Wheel name="list_level" of={this.dans} label="段位" slots={7} selectScale={1} />
      </Sheet>
    );
  }
}

/** The form for a dan certificate. The server takes no such application, so submitting only closes it. */
export class UIProfessionalCertification extends HallPanel {
  protected readonly kind = GameKind.go;
  @observable private realName = '';
  @observable private dan = '';
  /**
   * One uploader for each photo tile. The array is never reordered, so the index can serve as the
   * tile's key.
   */
  private readonly uploaders = [new FUploader(), new FUploader(), new FUploader()];

  override onLoadCompleted(): void {
    this.realName = '';
    this.dan = '';
    // Together with the two resets above, this makes each loading start from an empty form.
    for (const uploader of this.uploaders) uploader.initLoad();
  }

  render() {
    // The picker writes straight into the observed `dan`, which changes the row from its prompt to
    // the picked grade.
    const chooseDan = () => uicenter.show('GOSelectLevel', UILayer.sceneTop, { data: (dan) => (this.dan = dan) });
    const submit = (
      <Button name="btn_submit" onTap={() => this.close()}>
        提交
      </Button>
    );
    return (
      <Dialog title="段位认证" onClose={() => this.close()} actions={submit}>
        <Field
          name="input_name"
          label="姓名"
          captioned
          placeholder="请输入真实姓名"
          value={this.realName}
          onInput={(text) => (this.realName = text)}
        />
        <Row name="btn_level" title="段位" value={this.dan || '请选择段位'} onTap={chooseDan} />
        <Text tone="soft">段位证书照片</Text>
        <Line justify="space-between">
          {this.uploaders.map(({ photo }, index) => (
            <PhotoTile key={index} of={photo} />
          ))}
        </Line>
      </Dialog>
    );
  }
}
