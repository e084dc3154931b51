/*
 * Gives the JSON channel's commands callable names, so that callers need not know the command
 * texts. Most members are functions built once per instance by two small factories, and they end
 * in the inherited `sendNative`, whose rules on refusal and pending callbacks therefore hold here
 * as well. Only the engine's ready signal goes around the channel, as a direct call without a
 * reply.
 */
import { BaseNativeBridge, type ChannelCallback } from './bridge.ts';

export interface StatisticsEvent {
  eventId: string;
  eventType: number;
  eventAction: Record<string, string>;
}

/** The named commands of the JSON channel. */
export class NativeBridge extends BaseNativeBridge {
  readonly LoginWechat = this.command('loginWechat');
  readonly getVersionInfo = this.command('getVersionInfo');
  readonly startLocation = this.command('startLocation');
  readonly getElectricity = this.command('getElectricity');
  readonly getNetType = this.command('getNetType');
  /**
   * The size is fixed here, and callers pass only the callback.
   */
  readonly ImagePick = this.command('imagePicker', { width: 150, height: 150 });
  readonly testAsyncCallback = this.command('testAsyncCallback', { value: ' ' });
  readonly ShareWechat = this.commandWith<object>('shareWechat');
  readonly ShareTimeline = this.commandWith<object>('shareTimeline');
  readonly OpenApp = this.commandWith<object>('openApp');
  readonly CopyText = this.commandWith<{ text: string }>('copyText');
  readonly eventStatistics = this.commandWith<StatisticsEvent>('eventStatistics');

  /**
   * Shares the pending callbacks with the named commands: using one of their names here replaces
   * the callback they wait with.
   */
  FreeMethod(command: string, data: unknown, callback?: ChannelCallback): void {
    this.sendNative(command, data, callback);
  }

  callPhone(phoneNumber: string): void {
    this.sendNative('callPhone', { phoneNumber });
  }

  /**
   * No callback is passed, so in a browser this does nothing and reports nothing.
   */
  openWeb(url: string): void {
    this.sendNative('openWeb', { url, horizontal: false });
  }

  charge(url: string): void {
    this.sendNative('charge', { url });
  }

  eventTest(): void {
    this.eventStatistics({ eventId: 'event_login', eventType: 1, eventAction: { loginWechat: 'click' } });
  }

  engineLoadFinished(): void {
    this.sendNativeNow('engineLoadFinished');
  }

  private command(name: string, data?: object) {
    // An arrow function keeps `this`, so the field can be handed on detached from the bridge.
    return (callback?: ChannelCallback) => this.sendNative(name, data, callback);
  }

  private commandWith<Data>(name: string) {
    return (data: Data, callback?: ChannelCallback) => this.sendNative(name, data, callback);
  }
}
