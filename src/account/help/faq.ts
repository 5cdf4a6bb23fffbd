/*
 * Holds the questions and answers of the help as plain data, grouped into titled sections.
 * FaqScreen draws them in the order given here and remembers the open question by a key made of
 * section title and question. names.test.ts reads the same data as one long JSON text, picks out
 * the names in curly quotes and the steps of menu paths, and looks for each in the sources of the
 * app. So the wording serves two readers: the person on the screen, and a test that goes by
 * quotes, arrows and capitals.
 */
import type { IconName } from '@/shell/widgets/Icon';

/**
 * The punctuation of the answers decides what names.test.ts checks. It looks up what stands
 * between “ and ”, and each step of a path that begins with Profile, Running, Strength, Nutrition
 * or My Progress and goes on with →. From "In Profile → App Settings → Navigation Bar. Switch on…"
 * it takes Profile, App Settings and Navigation Bar, and the full stop ends the path. Straight
 * quotes don't count. A name with neither quotes nor arrows, such as Enable Coach Mode in the
 * answer for coaches, isn't picked up there and has to be kept right by hand.
 */
export interface FaqSection {
  title: string;
  /**
   * Stands before the title in the heading of the section. The type lets only known icon names
   * through, so a misspelled one fails when the types are checked and not on the screen. No key is
   * made from it, so two sections may use the same icon.
   */
  icon: IconName;
  /**
   * Each q has to differ from the others in its section: two equal ones would have the same key
   * and open together. The answer goes into a single AppText as it stands, and the screen looks
   * for no links or marks in it, so write plain sentences. After the last step of a path, go on
   * with punctuation or a word in lower case. "Running → Plan brings the days ahead" gives the
   * step Plan, but a capitalized word right after it would be taken as part of the name, and the
   * test would search for both together.
   */
  items: readonly { q: string; a: string }[];
}

/** Answers name places as the screens do: who renames a button, a setting or a menu renames it here as well. */
export const FAQ_SECTIONS: readonly FaqSection[] = [
  {
    title: 'Getting started',
    icon: 'flag-checkered',
    items: [
      {
        q: 'Why do you ask for my weight, height, age and body fat?',
        a: 'They size your targets, above all for calories and macros. All of them are optional. You can change them any time in Profile → Fitness → Edit Fitness Profile.',
      },
      {
        q: 'How do I choose what stands in the bottom bar?',
        a: 'In Profile → App Settings → Navigation Bar. Switch on one to four sections and put them in order with the arrows. Home, Messages and Profile always stay, but you can move them too.',
      },
      {
        q: 'How does my streak work, and can I repair it?',
        a: 'Each day on which you train or log something carries your streak on. The card on Home shows how long it is. After a missed day it may offer Repair: that spends one of your streak freezes, and the streak goes on as if nothing had happened.',
      },
      {
        q: 'What works without reception?',
        a: 'Most of it. You can log workouts, track runs, write posts and comments, and add meals. It all waits on your phone and is sent by itself once you are connected. What you have opened before stays readable; searching for something new needs a connection.',
      },
    ],
  },
  {
    title: 'Readiness',
    icon: 'heart-pulse',
    items: [
      {
        q: 'What is my readiness score?',
        a: "A number from 0 to 100 that says how ready your body is to train today. It compares your sleep, resting heart rate, heart rate variability and recent training load with what is normal for you. Bright green means push, soft green train as planned, amber go easier and red recover. On strained days it can ease your training plan. If you don't want that, switch off “Readiness adjusts my training” in Profile → App Settings → Health & Devices.",
      },
    ],
  },
  {
    title: 'Running & training plans',
    icon: 'run',
    items: [
      {
        q: 'Which running plans are there?',
        a: 'Three kinds: train for a race from 5K to 50K, get fitter with a plan that rolls on from week to week, or start from zero and walk-run your way to 30 minutes. Tap “Start a training plan” in Running. The setup asks for your goal, your level and your week, and builds the plan from the answers.',
      },
      {
        q: 'How does my plan adapt?',
        a: 'Each week is built from the runs you really did: how far, how fast and how hard they felt. Most weeks grow a little, every fourth one is lighter, and before a race you taper. Once a week, “Check in — refresh my week” in Running → Plan brings the days ahead up to date.',
      },
      {
        q: "I'm not feeling well. Can I make a hard session easy?",
        a: 'Yes. Open the session in your plan and tap “Not feeling 100%? Make this an easy run”. Feeling better later? The same place restores the original session.',
      },
      {
        q: 'How do I track a run?',
        a: "Tap + and then Start Run. You get a map, pace and splits, and a voice that keeps you posted. Start today's session from Running, and the run guides you through each step at its pace. If you ran without your phone, add the run with “＋ Log run” in Running.",
      },
      {
        q: 'How are my race times predicted?',
        a: 'From your runs of the last eight weeks. Races count most, and recent runs more than older ones, so a single good or bad day changes little. The more you run, the better the prediction gets.',
      },
      {
        q: 'Can I track walks?',
        a: 'Yes. Tap + and then Start Run, and choose Walk before you start. Walks have a filter of their own in Running → History, and they stay out of your running records.',
      },
      {
        q: 'How do runs from my watch get here?',
        a: "Through your phone's health store (Health Connect or Apple Health) or through Strava. You connect both in Profile → App Settings → Health & Devices. The steps for your watch are in Profile → Help & Support → Device & sync guide.",
      },
      {
        q: 'Can I run on a treadmill?',
        a: 'Yes. Tap + and then Start Run, and choose Treadmill, or start a planned session indoors. Set the speed in the app whenever you change it on the belt. At the end, type in the distance that the treadmill shows.',
      },
      {
        q: 'How do I sync a Huawei watch?',
        a: "Through Strava, since Huawei Health doesn't fill your phone's health store. In Huawei Health, go to Me → Privacy Management → Data Sharing and Authorization and link Strava. Then tap Connect Strava in Profile → App Settings → Health & Devices. Your runs arrive by themselves from then on.",
      },
    ],
  },
  {
    title: 'Feed & social',
    icon: 'account-group',
    items: [
      {
        q: 'What is in the feed, and how do I post?',
        a: 'Runs, posts and achievements of the people you follow, next to clips of exercises. To post, tap + and then Post. Hold one of your own posts to edit its caption or remove it. The filter at the top of the feed decides which kinds of posts you see.',
      },
      {
        q: 'How do I share a run on Instagram or elsewhere?',
        a: 'Hold your run in the feed and tap “Share as image”. Choose a card, or a sticker with a clear background for your own photo. Then save it or share it with any app. Where Instagram is available, it can go straight into your story.',
      },
      {
        q: 'Are my runs posted automatically?',
        a: 'Never. A run is only in the feed if you put it there. The one thing that posts itself is an achievement, such as a new level or a promotion. You can switch that off with “Share achievements” in Profile → Privacy.',
      },
      {
        q: 'How do leagues, XP and levels work?',
        a: 'Training earns XP for how long and how hard you go, not for how fast you are, up to a limit each day. Every week you share a league with others: the top moves up, the bottom moves down. All your XP together makes your level, and that never falls.',
      },
    ],
  },
  {
    title: 'Messages',
    icon: 'message-text-outline',
    items: [
      {
        q: 'How do I message somebody, and what can I send?',
        a: 'Open Messages, search for a username and tap it. You can send text, photos and voice messages: hold the microphone to record. Hold a message to react to it, and swipe it to reply.',
      },
      {
        q: 'Why do message notifications come late or not at all?',
        a: 'Some Android phones stop apps in the background to save power. Look in Profile → App Settings → Notifications: if your phone does this, a row there leads to the setting that lets Trenix run. Check as well that Messages is switched on there, and that your phone allows notifications from Trenix.',
      },
    ],
  },
  {
    title: 'Lifting',
    icon: 'dumbbell',
    items: [
      {
        q: 'How do I create and play a workout?',
        a: 'Tap “＋ New” in Strength and pick your exercises. Tap an exercise to log its sets right there, with a rest timer in between. Or play the workout from its title: it then takes you from film to film.',
      },
      {
        q: 'Can I record my own exercise videos?',
        a: 'Yes. Tap + and then Record Video, film your set, trim it and give it a title. It uploads in the background and then stands in Strength → My Exercises. For a video that you already have, tap + and then Add Exercise.',
      },
    ],
  },
  {
    title: 'Nutrition',
    icon: 'food-apple',
    items: [
      {
        q: 'Can I use the app without calories?',
        a: 'Yes. Switch off “Nutrition & calorie tracking” in Profile → App Settings → Nutrition, and the app shows no calories anywhere. You can switch it back on any time.',
      },
      {
        q: 'How do I log meals quickly?',
        a: "Tap + in Nutrition and search for a food, scan it, or pick one that you had lately. The menu of a logged meal moves it, copies it or saves it to your vault, where your templates and recipes are too. On an empty day, “Copy yesterday's meals” brings them all over; hold it to choose another day. The nutrition values of common foods are those that the U.S. Department of Agriculture has measured.",
      },
      {
        q: "What if a barcode isn't found?",
        a: 'Then you can create the food yourself: type in its name and what the package says. It is saved to your vault together with the barcode, so your next scan finds it at once.',
      },
      {
        q: 'Can I set a diet style, fasting days and training days?',
        a: 'Yes. Open the coach in Nutrition, under the figures of the day, and tap Edit. Choose how you like to eat, tap a weekday to make it a light or a fast day, and move calories to the days on which you train. Your weekly total stays the same.',
      },
      {
        q: 'What does my coach see of my nutrition?',
        a: 'Nothing, unless you share it in Nutrition → Macro Goals. Then your coach sees your targets, how well you kept to them in the last 7 days, and your weight trend. Single entries of your diary stay yours.',
      },
      {
        q: 'How are my calorie targets set?',
        a: 'They start from your weight, height, age, activity and goal. With the nutrition coach on, each check-in compares what you ate with how your weight moved, learns what you really burn, and adjusts your targets.',
      },
      {
        q: "I'm a kilo heavier overnight. Does that upset my targets?",
        a: 'No. Overnight it is mostly water, salt and food on its way through. Your targets follow the trend over many weigh-ins, and one day hardly moves that.',
      },
    ],
  },
  {
    title: 'Progress & body',
    icon: 'chart-line',
    items: [
      {
        q: 'Where do I see my lifting progress?',
        a: 'In Profile → Fitness → My Progress, or in Progress if it is in your bottom bar. Each exercise has its record there. Tap one to see how your strength and volume have grown.',
      },
      {
        q: 'What is trend weight, and where do I log my weight?',
        a: 'Your weight jumps from day to day. The trend smooths that out and shows where it is really going. Log your weight in My Progress → Body, best in the morning and a few times a week.',
      },
    ],
  },
  {
    title: 'Coaching',
    icon: 'whistle',
    items: [
      {
        q: 'How do I connect with a coach?',
        a: "In Profile → Coaching, search for your coach's username or scan their QR code, and send a request. Once they accept, you find your plan, appointments and progress there.",
      },
      {
        q: 'How do I manage clients as a coach?',
        a: "Tap Enable Coach Mode in Profile → Coaching and share your username or QR code. Accept the requests that come in. Then you can assign plans, book sessions and follow your clients' progress. If you are fully booked, switch off “Accepting new clients”.",
      },
    ],
  },
];
